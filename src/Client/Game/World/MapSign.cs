namespace Client;

/// <summary>Something that the plans of the map show me.</summary>
public readonly record struct MapSign(MapSignKind Kind, Vector2 At)
{
    /// <summary>It waits for me.</summary>
    public bool IsToDo => Kind is MapSignKind.Task or MapSignKind.Repair or MapSignKind.Alarm;
}

public enum MapSignKind { Task, Repair, Bell, Admin, Cameras, Buzzer, Alarm, Marble, Cookie }
