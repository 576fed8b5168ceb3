namespace Protocol;

/// <summary>Kinds of frames on the realtime link.</summary>
public enum FrameKind : byte
{
    None,

    /// <summary>A command. If it belongs to a room, the frame's number is that of the room.</summary>
    Command,

    /// <summary>Asks to sign in. The frame's data contain the user, the password, the zone and parameters.</summary>
    Login,

    /// <summary>The login was accepted. The frame's number is that of the user on this server.</summary>
    LoggedIn,

    /// <summary>The login was refused. The frame's name is the reason.</summary>
    Refused,

    /// <summary>The user is now in the room with this number and name.</summary>
    RoomJoined,

    /// <summary>Asks to leave the room with this number.</summary>
    LeaveRoom,

    /// <summary>The user is no longer in the room with this number.</summary>
    RoomLeft,

    /// <summary>A request, which gets one answer or failure with the same number. Not used by the game at present.</summary>
    Request,
    Answer,

    /// <summary>The request has failed. The frame's name is the reason.</summary>
    Failure,

    Ping,
    Pong,

    /// <summary>The last frame of a connection. The frame's name is the reason why it ends.</summary>
    Bye,
}
