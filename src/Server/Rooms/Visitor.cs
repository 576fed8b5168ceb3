using Protocol;
using Protocol.Rooms;
using Server.Voice;

namespace Server.Rooms;

/// <summary>A client's connection, signed in or not.</summary>
public sealed class Visitor(Link link, Bill? bill = null)
{
    /// <summary>Time without a message after which a connection counts as silent. A working client at least pings more often.</summary>
    static readonly TimeSpan sSilenceLimit = 1.5 * Link.PingEvery;

    public Link Link { get; } = link;

    /// <summary>Household that the connection comes from, by its IP address.</summary>
    public string Household { get; init; } = "";

    /// <summary>Where the cost of this connection is booked: on the player or, before the sign-in, on the connection and its household.</summary>
    public Bill Bill { get; set; } = bill ?? Bill.OfServer;
    public ConnectionGaps Gaps { get; } = new();

    /// <summary>True if the connection has been silent for so long that it may be broken.</summary>
    public bool IsSilent => Link.Silence > sSilenceLimit;

    /// <summary>Number of the connection on this server; 0 until signed in.</summary>
    public int Number { get; set; }
    public RoomPlayer? Account { get; set; }

    /// <summary>True once the client has sent a login. Another one on the same connection is ignored.</summary>
    public bool HasSentLogin { get; set; }

    /// <summary>True if the connection is for the text chat, not for the rooms.</summary>
    public bool IsForChat { get; set; }

    /// <summary>The player in the voice chat; null unless the connection is signed in to it.</summary>
    public VoiceUser? Voice { get; set; }
    public bool IsForVoice { get; set; }

    /// <summary>True while the player moves to another room together with everybody else.</summary>
    public bool CameWithHost { get; set; }

    /// <summary>Id of the friend whom the player follows into a room, to play on the same side; otherwise empty.</summary>
    public string Follows { get; set; } = "";
    public Room? Room { get; set; }

    /// <summary>True if the account has changed since it was last read.</summary>
    public bool HasChanged { get; set; }

    /// <summary>
    /// True while the account is being read, and in the pause before it may be read again. Changes in this time are only noted in <see cref="HasChanged"/>, and
    /// read afterwards.
    /// </summary>
    public bool IsRefreshing { get; set; }

    /// <summary>True if the client waits for the player's new data.</summary>
    public bool WantsRecord { get; set; }

    public void Send(string command, KeyValues data) => Link.Send(command, data, Room?.Number ?? 0);

    /// <summary>Tells the player why they can't join. Players who were banned since they signed in are disconnected.</summary>
    public void TurnAway(Admission admission)
    {
        if (admission == Admission.Banned) Link.Close("Not signed in");
        else TurnAway(admission.ToError());
    }

    public void TurnAway(ErrorCode error) => Link.Send(ZoneHandleCommands.JOINGAME_FAILED, new KeyValues(capacity: 1).PutByte(ResponseKeys.ERROR, (byte)error));
}
