namespace Client;

/// <summary>The objects that can be used on the map of the running match, except vents.</summary>
public static class ActionableObjectManager
{
    public static List<ActionableObject> gameTaskList { get; } = [];

    public static List<ActionableObject> GetTaskObjectBaseOnTaskId(string sTaskID) => gameTaskList.FindAll(thing => thing.sTaskId == sTaskID);

    /// <summary>Makes the objects in other rooms than the player's unusable, since nobody can reach through a wall.</summary>
    public static void HideAndShowCollider(int iRoomID)
    {
        foreach (var thing in gameTaskList) thing.EnableDisableCollider(thing.IsIn(iRoomID));
    }

    /// <summary>Disables the objects for tasks while a ghost's tasks are completed automatically, or enables them again.</summary>
    public static void DisableTasks(bool isDisabled)
    {
        // With null, the player's open tasks decide again which objects can be used.
        foreach (var thing in gameTaskList)
            if (thing.buttonType == ButtonType.USE) thing.IsWanted = isDisabled ? false : null;
    }
}
