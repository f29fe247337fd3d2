/** Whole rows, but for the feedback texts, the back link and the copyright line, which stay English. */
export const translatedRows = (years: string) => ({
  "th-TH": {
    "captcha-h5-tips": "ขออภัย เราตรวจพบการใช้งานที่ผิดปกติจากเครือข่ายของคุณ",
    "captcha-h5-tips-slider": "โปรดเลื่อนเพื่อยืนยัน",
    "wait-h5-tips": "โปรดลองอีกครั้ง",
    "deny-h5-tips": "เราตรวจพบการใช้งานที่ผิดปกติจากเครือข่ายของคุณ โปรดลองอีกครั้งในภายหลัง",
    "wait-pure-tips": "เซิร์ฟเวอร์ไม่ว่าง โปรดลองอีกครั้งในภายหลัง",
    "deny-pure-tips": "ตรวจพบการใช้งานที่ผิดปกติ โปรดลองอีกครั้งในภายหลัง",
    "upgrade-text":
      "ขออภัย เวอร์ชันนี้เก่าเกินไป<p>แอป Vendaro ของคุณหมดอายุแล้ว โปรดทำตามการแจ้งเตือนให้อัปเดต<br/>หรือไปอัปเดตที่ร้านค้าแอป</p>",
    "close-btn-text": "รับทราบ",
    "common-company-name": `กลุ่มบริษัท Orvanta ${years}`,
  },
  "vi-VN": {
    "captcha-h5-tips": "Rất tiếc, chúng tôi phát hiện lưu lượng truy cập bất thường từ mạng của bạn.",
    "captcha-h5-tips-slider": "Vui lòng trượt để xác minh.",
    "wait-h5-tips": "Vui lòng thử lại.",
    "deny-h5-tips":
      "Chúng tôi phát hiện lưu lượng truy cập bất thường từ mạng của bạn, vui lòng thử lại sau.",
    "wait-pure-tips": "Máy chủ đang bận, vui lòng thử lại sau",
    "deny-pure-tips": "Phát hiện truy cập bất thường, vui lòng thử lại sau",
    "upgrade-text":
      "Rất tiếc! Phiên bản đã quá cũ<p>Phiên bản ứng dụng Vendaro của bạn đã hết hạn, vui lòng làm theo lời nhắc cập nhật<br/>hoặc vào cửa hàng ứng dụng để cập nhật</p>",
    "close-btn-text": "Tôi đã hiểu",
    "common-company-name": `Tập đoàn Orvanta ${years}`,
  },
  "in-ID": {
    "captcha-h5-tips": "Maaf, kami mendeteksi lalu lintas yang tidak biasa dari jaringan Anda.",
    "captcha-h5-tips-slider": "Silakan geser untuk verifikasi.",
    "wait-h5-tips": "Silakan coba lagi.",
    "deny-h5-tips":
      "Kami mendeteksi lalu lintas yang tidak biasa dari jaringan Anda, silakan coba lagi nanti.",
    "wait-pure-tips": "Server sedang sibuk, silakan coba lagi nanti",
    "deny-pure-tips": "Lalu lintas tidak biasa terdeteksi, silakan coba lagi nanti",
    "upgrade-text":
      "Ups! Versi ini terlalu lama<p>Versi aplikasi Vendaro Anda sudah kedaluwarsa, ikuti pengingat pembaruan<br/>atau perbarui di toko aplikasi</p>",
    "close-btn-text": "Mengerti",
    "common-company-name": `Grup Orvanta ${years}`,
  },
  "ms-MY": {
    "captcha-h5-tips": "Maaf, kami mengesan trafik luar biasa daripada rangkaian anda.",
    "captcha-h5-tips-slider": "Sila leret untuk mengesahkan.",
    "wait-h5-tips": "Sila cuba lagi.",
    "deny-h5-tips": "Kami mengesan trafik luar biasa daripada rangkaian anda, sila cuba lagi kemudian.",
    "wait-pure-tips": "Pelayan sedang sibuk, sila cuba lagi kemudian",
    "deny-pure-tips": "Trafik luar biasa dikesan, sila cuba lagi kemudian",
    "upgrade-text":
      "Alamak! Versi ini terlalu lama<p>Versi aplikasi Vendaro anda telah tamat tempoh, sila ikut peringatan kemas kini<br/>atau kemas kini di gedung aplikasi</p>",
    "close-btn-text": "Saya faham",
    "common-company-name": `Kumpulan Orvanta ${years}`,
  },
  ne: {
    "captcha-h5-tips": "माफ गर्नुहोस्, हामीले तपाईंको नेटवर्कबाट असामान्य ट्राफिक पत्ता लगायौं।",
    "captcha-h5-tips-slider": "प्रमाणित गर्न कृपया स्लाइड गर्नुहोस्।",
    "wait-h5-tips": "कृपया फेरि प्रयास गर्नुहोस्।",
    "deny-h5-tips": "हामीले तपाईंको नेटवर्कबाट असामान्य ट्राफिक पत्ता लगायौं, कृपया पछि फेरि प्रयास गर्नुहोस्।",
    "wait-pure-tips": "सर्भर व्यस्त छ, कृपया पछि फेरि प्रयास गर्नुहोस्",
    "deny-pure-tips": "असामान्य ट्राफिक भेटियो, कृपया पछि फेरि प्रयास गर्नुहोस्",
    "upgrade-text":
      "ओहो! यो संस्करण धेरै पुरानो छ<p>तपाईंको Vendaro एपको संस्करणको म्याद सकियो, कृपया अपडेट सूचना पालना गर्नुहोस्<br/>वा एप स्टोरमा गएर अपडेट गर्नुहोस्</p>",
    "close-btn-text": "बुझें",
  },
  bn: {
    "captcha-h5-tips": "দুঃখিত, আমরা আপনার নেটওয়ার্ক থেকে অস্বাভাবিক ট্রাফিক শনাক্ত করেছি।",
    "captcha-h5-tips-slider": "যাচাই করতে অনুগ্রহ করে স্লাইড করুন।",
    "wait-h5-tips": "অনুগ্রহ করে আবার চেষ্টা করুন।",
    "deny-h5-tips": "আমরা আপনার নেটওয়ার্ক থেকে অস্বাভাবিক ট্রাফিক শনাক্ত করেছি, অনুগ্রহ করে পরে আবার চেষ্টা করুন।",
    "wait-pure-tips": "সার্ভার ব্যস্ত, অনুগ্রহ করে পরে আবার চেষ্টা করুন",
    "deny-pure-tips": "অস্বাভাবিক ট্রাফিক শনাক্ত হয়েছে, অনুগ্রহ করে পরে আবার চেষ্টা করুন",
    "upgrade-text":
      "ওহো! সংস্করণটি অনেক পুরোনো<p>আপনার Vendaro অ্যাপের সংস্করণের মেয়াদ শেষ হয়েছে, অনুগ্রহ করে আপডেটের নির্দেশনা অনুসরণ করুন<br/>অথবা অ্যাপ স্টোরে গিয়ে আপডেট করুন</p>",
    "close-btn-text": "বুঝেছি",
  },
  si: {
    "captcha-h5-tips": "කණගාටුයි, ඔබගේ ජාලයෙන් අසාමාන්‍ය තදබදයක් අපි හඳුනා ගත්තෙමු.",
    "captcha-h5-tips-slider": "තහවුරු කිරීමට කරුණාකර ස්ලයිඩ් කරන්න.",
    "wait-h5-tips": "කරුණාකර නැවත උත්සාහ කරන්න.",
    "deny-h5-tips": "ඔබගේ ජාලයෙන් අසාමාන්‍ය තදබදයක් අපි හඳුනා ගත්තෙමු, කරුණාකර පසුව නැවත උත්සාහ කරන්න.",
    "wait-pure-tips": "සේවාදායකය කාර්යබහුලයි, කරුණාකර පසුව නැවත උත්සාහ කරන්න",
    "deny-pure-tips": "අසාමාන්‍ය තදබදයක් හඳුනා ගන්නා ලදී, කරුණාකර පසුව නැවත උත්සාහ කරන්න",
    "upgrade-text":
      "අපොයි! මෙම අනුවාදය ඉතා පැරණියි<p>ඔබගේ Vendaro යෙදුම් අනුවාදය කල් ඉකුත් වී ඇත, කරුණාකර යාවත්කාලීන දැනුම්දීම අනුගමනය කරන්න<br/>නැතහොත් යෙදුම් වෙළඳසැලෙන් යාවත්කාලීන කරන්න</p>",
    "close-btn-text": "තේරුණා",
  },
  my: {
    "captcha-h5-tips": "ဝမ်းနည်းပါသည်၊ သင့်ကွန်ရက်မှ ပုံမှန်မဟုတ်သော အသုံးပြုမှုကို တွေ့ရှိထားပါသည်။",
    "captcha-h5-tips-slider": "အတည်ပြုရန် ပွတ်ဆွဲပါ။",
    "wait-h5-tips": "ထပ်မံကြိုးစားပါ။",
    "deny-h5-tips": "သင့်ကွန်ရက်မှ ပုံမှန်မဟုတ်သော အသုံးပြုမှုကို တွေ့ရှိထားပါသည်၊ နောက်မှ ထပ်မံကြိုးစားပါ။",
    "wait-pure-tips": "ဆာဗာ အလုပ်များနေပါသည်၊ နောက်မှ ထပ်မံကြိုးစားပါ",
    "deny-pure-tips": "ပုံမှန်မဟုတ်သော အသုံးပြုမှုကို တွေ့ရှိပါသည်၊ နောက်မှ ထပ်မံကြိုးစားပါ",
    "upgrade-text":
      "ဗားရှင်း အလွန်ဟောင်းနေပါပြီ<p>သင့် Vendaro အက်ပ်ဗားရှင်း သက်တမ်းကုန်သွားပါပြီ၊ အပ်ဒိတ်အသိပေးချက်အတိုင်း လုပ်ဆောင်ပါ<br/>သို့မဟုတ် အက်ပ်စတိုးတွင် အပ်ဒိတ်လုပ်ပါ</p>",
    "close-btn-text": "နားလည်ပါပြီ",
  },
});

/** Of these only the pure notices are translated. */
export const translatedNotices = {
  "ar-SA": {
    "wait-pure-tips": "الخادم مشغول، يرجى المحاولة لاحقًا",
    "deny-pure-tips": "تم رصد حركة مرور غير معتادة، يرجى المحاولة لاحقًا",
  },
  "de-DE": {
    "wait-pure-tips": "Der Server ist ausgelastet, bitte versuchen Sie es später erneut",
    "deny-pure-tips": "Ungewöhnlicher Datenverkehr erkannt, bitte versuchen Sie es später erneut",
  },
  "es-ES": {
    "wait-pure-tips": "El servidor está ocupado, inténtalo de nuevo más tarde",
    "deny-pure-tips": "Se ha detectado tráfico inusual, inténtalo de nuevo más tarde",
  },
  "fr-FR": {
    "wait-pure-tips": "Le serveur est occupé, veuillez réessayer plus tard",
    "deny-pure-tips": "Trafic inhabituel détecté, veuillez réessayer plus tard",
  },
  "it-IT": {
    "wait-pure-tips": "Il server è occupato, riprova più tardi",
    "deny-pure-tips": "Rilevato traffico insolito, riprova più tardi",
  },
  "iw-HE": {
    "wait-pure-tips": "השרת עמוס, יש לנסות שוב מאוחר יותר",
    "deny-pure-tips": "זוהתה תעבורה חריגה, יש לנסות שוב מאוחר יותר",
  },
  "ja-JP": {
    "wait-pure-tips": "サーバーが混み合っています。しばらくしてからもう一度お試しください",
    "deny-pure-tips": "通常と異なるアクセスが検出されました。しばらくしてからもう一度お試しください",
  },
  "ko-KR": {
    "wait-pure-tips": "서버가 혼잡합니다. 잠시 후 다시 시도해 주세요",
    "deny-pure-tips": "비정상적인 트래픽이 감지되었습니다. 잠시 후 다시 시도해 주세요",
  },
  "nl-NL": {
    "wait-pure-tips": "De server is bezet, probeer het later opnieuw",
    "deny-pure-tips": "Ongebruikelijk verkeer gedetecteerd, probeer het later opnieuw",
  },
  "pt-BR": {
    "wait-pure-tips": "O servidor está ocupado, tente novamente mais tarde",
    "deny-pure-tips": "Tráfego incomum detectado, tente novamente mais tarde",
  },
  "ru-RU": {
    "wait-pure-tips": "Сервер перегружен, повторите попытку позже",
    "deny-pure-tips": "Обнаружен необычный трафик, повторите попытку позже",
  },
  "tr-TR": {
    "wait-pure-tips": "Sunucu meşgul, lütfen daha sonra tekrar deneyin",
    "deny-pure-tips": "Olağan dışı trafik algılandı, lütfen daha sonra tekrar deneyin",
  },
  "uk-UA": {
    "wait-pure-tips": "Сервер перевантажений, спробуйте пізніше",
    "deny-pure-tips": "Виявлено незвичний трафік, спробуйте пізніше",
  },
};
