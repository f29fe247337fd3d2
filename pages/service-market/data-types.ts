export const categories = ["店铺装修", "商品摄影", "客服外包", "营销推广"];
export const budgets = ["1千元以内", "1千至5千元", "5千至2万元", "2万元以上"];

/** What a merchant wants done. */
export interface Demand {
  id: number;
  title: string;
  categories: string[];
  budget: string;
  area: string;
  briefBytes?: number;
  isOwn: boolean;
}

export interface DemandList {
  total: number;
  /** The last one, when the page that was asked for no longer exists. */
  page: number;
  demands: Demand[];
}

export const pageSize = 6;
