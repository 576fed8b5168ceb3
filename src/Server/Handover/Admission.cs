using Protocol.Rooms;

namespace Server;

/// <summary>Whether a player may go into a room now.</summary>
public enum Admission
{
    Welcome,

    /// <summary>The event does not run, or not for him.</summary>
    Closed,

    /// <summary>The event's fee does not lie in the wallet.</summary>
    NoTicket,
    Banned,
}

public static class AdmissionExtensions
{
    /// <summary>What whoever is turned away is told.</summary>
    public static ErrorCode ToError(this Admission admission) => admission == Admission.Closed ? ErrorCode.EVENT_CLOSED : ErrorCode.NOT_ENOUGH_GOLD;
}
