using Protocol.Rooms;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The signs that the local player sees on the map of the island.</summary>
static class IslandSigns
{
    static GameData Data => GameManager.GetInstance().GameData;
    /// <summary>Data of the island; null in other matches. The extension property <c>MyTasks</c> returns an empty list for null.</summary>
    static SquidIslandData? Island => Data.Game?.SquidIslandData;
    static bool Plays => Data.GetMyPlayer() is { IsSpectator: false };

    public static int? TasksLeft => Plays && Island is not null ? Island.MyTasks.Count(task => !task.IsDone) : null;

    public static IEnumerable<MapSign> All
    {
        get
        {
            foreach (var item in (Island?.Items ?? []).Where(IsWanted))
            {
                var kind = item.ItemType == MapItemType.MARBLE ? MapSignKind.Marble : MapSignKind.Cookie;
                yield return new(kind, SILSpawnPositionScript.GetMapItemPosByLocationId(item.LocationId));
            }
            foreach (var thing in ActionableObjectManager.gameTaskList)
                if (KindOf(thing) is { } kind) yield return new(kind, thing.Node.WorldPosition);
        }
    }

    /// <summary>Text that tells how many items the squad has collected, in green once it has all of them.</summary>
    public static string Note
    {
        get
        {
            if (!Plays || Island.MyTasks.Find(task => task.ItemType != MapItemType.NONE) is not { } task) return "";
            string title = task.ItemType == MapItemType.MARBLE ? MARBLES_COLLECTED : COOKIES_COLLECTED;
            string note = $"{title}: {task.ItemsCollected}/{task.ItemsNeeded}";
            return task.IsDone ? $"<color=#8CFF10>{note}</color>" : note;
        }
    }

    /// <summary>Whether the local player's squad still needs the item.</summary>
    static bool IsWanted(MapItem item) => !item.Collected && Island.MyTasks.Exists(task => task.ItemType == item.ItemType && !task.IsDone);

    static MapSignKind? KindOf(ActionableObject thing) => thing.buttonType switch
    {
        ButtonType.EMERGENCY_MEETING => Island.IsMySquadReady ? MapSignKind.Alarm : MapSignKind.Buzzer,
        ButtonType.ADMIN => MapSignKind.Admin,
        ButtonType.SECURITY_CAM => MapSignKind.Cameras,
        ButtonType.USE when Island.MyTasks.Exists(task => !task.IsDone && task.Id == thing.sTaskId) => MapSignKind.Task,
        _ => null,
    };
}
