using RoomTask = Protocol.Rooms.Classic.Task;

namespace Client;

/// <summary>The texts of a classic room's tasks in the player's language.</summary>
public static class TaskWords
{
    extension(RoomTask task)
    {
        public string GetLocalizedTaskRoomName() => ScriptLocalization.Get(task.RoomLoc);
        public string GetLocalizedTaskDescription() => task.WithCount(task.SubIndex, task.SubTotal);

        /// <summary>The description with the number of collected items instead of steps.</summary>
        public string GetLocalizedTaskDescriptionForSIL() => task.WithCount(task.ItemsCollected, task.ItemsNeeded);

        string WithCount(int done, int total)
        {
            string description = ScriptLocalization.Get(task.DescLoc);
            if (total < 2) return description;
            if (task.IsDone) done = total;
            return $"{description} ({done}/{total})";
        }
    }
}
