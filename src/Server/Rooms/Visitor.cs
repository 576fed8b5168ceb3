using Protocol;
using Protocol.Rooms;
using Server.Voice;

namespace Server.Rooms;

/// <summary>One connection, signed in or not yet.</summary>
public sealed class Visitor(Link link, Bill? bill = null)
{
    /// <summary>A program that is well says something more often, if only that it is there.</summary>
    static readonly TimeSpan sSilent = 1.5 * Link.PingEvery;

    public Link Link { get; } = link;

    /// <summary>The household that he calls from.</summary>
    public string Place { get; init; } = "";

    /// <summary>Pays for what comes from here: until he has signed in, this connection alone.</summary>
    public Bill Bill { get; set; } = bill ?? Bill.OfServer;
    public Hearing Hearing { get; } = new();

    /// <summary>For now his line is as good as broken.</summary>
    public bool IsSilent => Link.Silence > sSilent;

    /// <summary>The player's number on this server, 0 until signed in.</summary>
    public int Number { get; set; }
    public RoomPlayer? Account { get; set; }

    /// <summary>A second login on the same connection is refused.</summary>
    public bool IsSigningIn { get; set; }

    /// <summary>Connected to the text chat, not to the rooms.</summary>
    public bool IsForChat { get; set; }

    /// <summary>There when this connection carries voices, and nothing else.</summary>
    public VoiceUser? Voice { get; set; }
    public bool IsForVoice { get; set; }

    /// <summary>Was taken along into this room by the host of another one.</summary>
    public bool CameWithHost { get; set; }

    /// <summary>Id of the player whom he follows into a room; he wants to play on his side.</summary>
    public string Follows { get; set; } = "";
    public Room? Room { get; set; }

    /// <summary>His record has changed since it was last asked for.</summary>
    public bool HasChanged { get; set; }
    public bool IsBeingRead { get; set; }

    /// <summary>His program waits to be told the record too.</summary>
    public bool WantsRecord { get; set; }

    public void Send(string command, KeyValues data) => Link.Send(command, data, Room?.Number ?? 0);

    /// <summary>Tells him why he can't play there. Who was banned since he signed in is put out altogether.</summary>
    public void TurnAway(Admission admission)
    {
        if (admission == Admission.Banned) Link.Close("Not signed in");
        else TurnAway(admission.ToError());
    }

    public void TurnAway(ErrorCode error) => Link.Send(ZoneHandleCommands.JOINGAME_FAILED, new KeyValues(1).PutByte(ResponseKeys.ERROR, (byte)error));
}
