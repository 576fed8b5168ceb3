namespace Client;

/// <summary>Everything that can be used on the map of the running match, and what of it is at hand.</summary>
public static class ActionableObjectManager
{
    public static List<ActionableObject> gameTaskList { get; } = [];

    public static List<ActionableObject> GetTaskObjectBaseOnTaskId(string sTaskID) => gameTaskList.FindAll(thing => thing.sTaskId == sTaskID);

    /// <summary>Nobody works through a wall: only the things of the room in which I stand answer.</summary>
    public static void HideAndShowCollider(int iRoomID)
    {
        foreach (var thing in gameTaskList) thing.EnableDisableCollider(thing.IsIn(iRoomID));
    }

    /// <summary>While the house works for a ghost, he has nothing to do by hand.</summary>
    public static void DisableTasks(bool isDisabled)
    {
        foreach (var thing in gameTaskList)
            if (thing.buttonType == ButtonType.USE) thing.IsWanted = isDisabled ? false : null;
    }
}
