using Protocol.Rooms;

namespace Client;

/// <summary>The signs that the local player sees on the map in a hidden-role match.</summary>
static class MatchSigns
{
    static GameManager Game => GameManager.GetInstance();

    public static IEnumerable<MapSign> All => Game.GameData.GetMyPlayer() is { } me ? [.. Things(me), .. Noises, .. HoldingCell(me)] : [];

    static IEnumerable<MapSign> Things(Player me) =>
        from thing in ActionableObjectManager.gameTaskList
        let kind = KindOf(thing, me)
        where kind != null
        select new MapSign(kind.Value, thing.Node.WorldPosition);

    /// <summary>The place where somebody is doing a task or has just done one, for a hunter who heard it.</summary>
    static IEnumerable<MapSign> Noises => InGameTaskManager.Instance?.Noise is { } noise ? [new MapSign(MapSignKind.Task, noise)] : [];

    /// <summary>The holding cell, for robbers who have done all tasks, while somebody is captured.</summary>
    static IEnumerable<MapSign> HoldingCell(Player me) =>
        !me.IsDevil && TaskHelpArrows.CellOf(me) is { } cell ? [new MapSign(MapSignKind.Task, cell)] : [];

    static MapSignKind? KindOf(ActionableObject thing, Player me) => thing.buttonType switch
    {
        ButtonType.EMERGENCY_MEETING => MapSignKind.Bell,
        ButtonType.ADMIN => MapSignKind.Admin,
        ButtonType.SECURITY_CAM => MapSignKind.Cameras,
        _ when InGameTaskManager.Instance?.sabotageFixTasks.Any(fix => fix.Id == thing.sTaskId) == true => MapSignKind.Repair,
        _ when IsTask(thing, me) => MapSignKind.Task,
        _ => null,
    };

    /// <summary>Whether the player has a task at the object, or is a devil who pretends to have one there.</summary>
    static bool IsTask(ActionableObject thing, Player me)
    {
        bool isMine = InGameTaskManager.Instance?.listMyActiveTasks.Exists(task => task.Enabled && task.Id == thing.sTaskId) == true;
        if (isMine) return true;
        if (!InGameTaskManager.PretendsToHaveTasks(me)) return false;
        return me.Tasks?.Exists(task => task is { Enabled: true, IsDone: false } && task.Id == thing.sTaskId) == true;
    }
}
