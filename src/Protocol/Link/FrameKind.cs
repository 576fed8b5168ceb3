namespace Protocol;

/// <summary>Kinds of frames on the realtime link.</summary>
public enum FrameKind : byte
{
    None,

    /// <summary>A game command; number = number of the room, or 0 for the zone.</summary>
    Command,

    /// <summary>Asks to sign in; data = user, password, zone and parameters.</summary>
    Login,

    /// <summary>The login was accepted; number = the user's number on this server.</summary>
    LoggedIn,

    /// <summary>The login was refused; name = the reason.</summary>
    Refused,

    /// <summary>The user is now in the room with this number and name.</summary>
    RoomJoined,

    /// <summary>Asks to leave the room with this number.</summary>
    LeaveRoom,

    /// <summary>The user is no longer in the room with this number.</summary>
    RoomLeft,

    /// <summary>A request, which gets one answer or failure with the same number.</summary>
    Request,
    Answer,

    /// <summary>The request has failed; name = why.</summary>
    Failure,

    Ping,
    Pong,

    /// <summary>The last frame of a connection; name = why it ends.</summary>
    Bye,
}
