namespace Server;

/// <summary>Whether a player may go into a room now.</summary>
public enum Admission
{
    Welcome,

    /// <summary>The event is over, or its fee does not lie in the wallet.</summary>
    NoTicket,
    Banned,
}
