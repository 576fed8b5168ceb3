using Protocol.Rooms;

namespace Server;

/// <summary>Whether a player may enter a room, or why not.</summary>
public enum Admission
{
    Welcome,

    /// <summary>The event isn't running, or isn't open to this player.</summary>
    Closed,

    /// <summary>The player can't pay the event's fee.</summary>
    NoTicket,
    Banned,
}

public static class AdmissionExtensions
{
    /// <summary>The error code for a player who isn't let into an event. Not for banned players, who are disconnected instead.</summary>
    public static ErrorCode ToError(this Admission admission) => admission switch
    {
        Admission.Closed => ErrorCode.EVENT_CLOSED,
        Admission.NoTicket => ErrorCode.NOT_ENOUGH_GOLD,
        _ => throw new ArgumentOutOfRangeException(nameof(admission), admission, message: null),
    };
}
