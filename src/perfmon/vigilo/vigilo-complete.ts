// The monitor with its five plugins in one file. They share its helpers, and it need not fetch them.
import "./plugins/script-errors";
import "./plugins/api-calls";
import "./plugins/page-timing";
import "./plugins/failed-resources";
import "./plugins/blank-screen";
import "./vigilo";
