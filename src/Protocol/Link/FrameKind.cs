namespace Protocol;

/// <summary>What a frame of the realtime link is for.</summary>
public enum FrameKind : byte
{
    None,

    /// <summary>A game command; its number is the room it belongs to, 0 for the zone.</summary>
    Command,

    /// <summary>Signs in: name = user name, data = zone, password and parameters.</summary>
    Login,

    /// <summary>Answer to a login; its number is my user number.</summary>
    LoggedIn,

    /// <summary>The login was refused; name = the reason.</summary>
    Refused,

    /// <summary>I am now in the room of this number and name.</summary>
    RoomJoined,

    /// <summary>Asks to leave the room of this number.</summary>
    LeaveRoom,

    /// <summary>I am no longer in the room of this number.</summary>
    RoomLeft,

    /// <summary>A question that wants one answer with the same number.</summary>
    Request,
    Answer,

    /// <summary>Answers a request that failed; name = why.</summary>
    Failure,

    Ping,
    Pong,

    /// <summary>The last frame of a connection; name = why it ends.</summary>
    Bye,
}
