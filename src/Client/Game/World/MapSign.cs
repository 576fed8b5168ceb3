namespace Client;

/// <summary>An icon on the player's maps, with its position in the world.</summary>
public readonly record struct MapSign(MapSignKind Kind, Vector2 At)
{
    /// <summary>True if the player has something to do there.</summary>
    public bool IsToDo => Kind is MapSignKind.Task or MapSignKind.Repair or MapSignKind.Alarm;
}

public enum MapSignKind { Task, Repair, Bell, Admin, Cameras, Buzzer, Alarm, Marble, Cookie }
