/*
 * Holds one task and applies updates to it that may carry only some of its fields. Merge takes a
 * received array and matches its objects by id to the tasks in a list, and WithSFS copies the keys
 * of one object into one task. The list passed to Merge is changed in place, so its owner sees the
 * result without a return value.
 */
namespace Protocol.Rooms.Classic;

/// <summary>A task, a sabotage or its repair.</summary>
public sealed class Task
{
    public const string HELLSGATEFIXTASK = "SF1";
    public const string JBLOCKDOWNFIXTASK = "JBSF1";

    public const string ID = "id";
    public const string DESC_LOC = "dl";
    public const string ROOM_LOC = "rl";
    public const string GAME_TYPE = "gti";
    public const string ENABLED = "enbl";
    public const string SUBTASKS = "subtsk";
    public const string IS_DONE = "done";
    public const string IS_FAILED = "fail";
    public const string IS_SUB = "issub";
    public const string SUB_INDEX = "sidx";
    public const string SUB_TOTAL = "sttl";
    public const string TASK_TYPE = "tskt";
    public const string ITEM_TYPE = "itmt";
    public const string ITEMS_COLLECT = "itmsc";
    public const string ITEMS_NEEDED = "itmsn";

    public string Id { get; set; } = "";
    public string DescLoc { get; set; } = "";
    public string RoomLoc { get; set; } = "";
    public int GameType { get; set; }
    public bool Enabled { get; set; }
    public List<string> SubTasks { get; set; } = [];
    public bool IsDone { get; set; }
    public bool IsFailed { get; set; }
    public bool IsSubTask { get; set; }
    public int SubIndex { get; set; }
    public int SubTotal { get; set; }
    public TaskType TaskType { get; set; }
    public MapItemType ItemType { get; set; }
    public int ItemsCollected { get; set; }
    public int ItemsNeeded { get; set; }

    /// <summary>
    /// Derived from the list of subtasks, so it follows each update; IsSubTask is a separate flag
    /// that is received on its own.
    /// </summary>
    public bool HasSubTasks => SubTasks.Count > 0;

    /// <summary>
    /// The id is read from the object before WithSFS runs, because it decides which task the object
    /// belongs to. A missing id counts as an empty one.
    /// </summary>
    internal static void Merge(List<Task> tasks, KeyValues[]? received) =>
        KeyedMerge.Into(tasks, received, o => o.GetText(ID) ?? "", t => t.Id, (t, o) => t.WithSFS(o));

    public Task WithSFS(KeyValues sfsObj)
    {
        // Goes through the keys that were received instead of testing for each known one, so
        // absent fields keep their values. For example, an object with only "id" and "itmsc" = 3
        // sets ItemsCollected to 3 and leaves ItemsNeeded and IsDone alone. Keys without a case
        // are skipped.
        for (int i = 0; i < sfsObj.Count; i++)
        {
            string key = sfsObj.KeyAt(i);
            switch (key)
            {
                case ID: Id = sfsObj.GetText(key) ?? ""; break;
                case DESC_LOC: DescLoc = sfsObj.GetText(key) ?? ""; break;
                case ROOM_LOC: RoomLoc = sfsObj.GetText(key) ?? ""; break;
                case GAME_TYPE: GameType = sfsObj.GetInt(key); break;
                case ENABLED: Enabled = sfsObj.GetBool(key); break;
                // Replaces the whole list; the ids are not added to the earlier ones.
                case SUBTASKS: SubTasks = [.. sfsObj.GetTexts(key) ?? []]; break;
                case IS_DONE: IsDone = sfsObj.GetBool(key); break;
                case IS_FAILED: IsFailed = sfsObj.GetBool(key); break;
                case IS_SUB: IsSubTask = sfsObj.GetBool(key); break;
                case SUB_INDEX: SubIndex = sfsObj.GetInt(key); break;
                case SUB_TOTAL: SubTotal = sfsObj.GetInt(key); break;
                // The cast doesn't check the range: a byte without a name in TaskType is kept as
                // that number.
                case TASK_TYPE: TaskType = (TaskType)sfsObj.GetByte(key); break;
                case ITEM_TYPE: ItemType = (MapItemType)sfsObj.GetByte(key); break;
                case ITEMS_COLLECT: ItemsCollected = sfsObj.GetInt(key); break;
                case ITEMS_NEEDED: ItemsNeeded = sfsObj.GetInt(key); break;
            }
        }
        return this;
    }
}
