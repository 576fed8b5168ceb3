using RoomTask = Protocol.Rooms.Classic.Task;

namespace Client;

/// <summary>The texts of a classic room's tasks in the player's language.</summary>
public static class TaskWords
{
    extension(RoomTask task)
    {
        public string GetLocalizedTaskRoomName() => ScriptLocalization.Get(task.RoomLoc);
        public string GetLocalizedTaskDescription() => task.WithCount(task.SubIndex, task.SubTotal);
        public string GetLocalizedTaskDescriptionForSIL() => task.WithCount(task.ItemsCollected, task.ItemsNeeded);

        string WithCount(int done, int total) => ScriptLocalization.Get(task.DescLoc) + (total < 2 ? "" : $" ({(task.IsDone ? total : done)}/{total})");
    }
}
