import { createSeeder, type Seeder } from "./seeder";

declare global {
  interface Window {
    Vezezoruzav?: Seeder;
  }
}

// A second copy would know nothing of the seeds that the first has handed out.
window.Vezezoruzav ??= createSeeder();

export default window.Vezezoruzav;
