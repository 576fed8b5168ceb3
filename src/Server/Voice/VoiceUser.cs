using Protocol;
using Server.Rooms;

namespace Server.Voice;

/// <summary>A player who is signed in to the voice chat. Their speech is sent directly to those who may hear it, without the rooms' thread.</summary>
public sealed class VoiceUser(Visitor visitor)
{
    /// <summary>Highest rate of packets that is accepted permanently, as a multiple of the usual rate.</summary>
    const double kRateTolerance = 1.2;

    /// <summary>Seconds of speech that may arrive at once, after the connection has stalled.</summary>
    const int kReserveSeconds = 3;

    readonly Allowance mPackets = new(
        perSecond: VoiceCommands.PacketsPerSecond * kRateTolerance, reserve: VoiceCommands.PacketsPerSecond * kReserveSeconds);
    readonly FrameBuffer mFrame = new();
    volatile Link[] mHearers = [];

    public Visitor Visitor { get; } = visitor;
    public string Id { get; } = visitor.Account!.Id;

    /// <summary>The channel in which the player is; empty if there is none.</summary>
    public string Channel { get; set; } = "";
    public bool IsMicMuted { get; set; }

    /// <summary>The connections that get the player's speech. Set by the rooms' thread.</summary>
    public Link[] Hearers { get => mHearers; set => mHearers = value; }

    /// <summary>
    /// Sends a packet of speech to all hearers, unless it is too large or there were too many before it. Only one call may run at a time.
    /// </summary>
    public void Speak(KeyValues? data, DateTimeOffset now)
    {
        if (!mPackets.Takes(1, now)) return;
        if (data?.GetBytes(VoiceCommands.PACKET) is not { Length: > 0 and <= VoiceCommands.LargestPacket } packet) return;
        Link[] hearers = mHearers;
        if (hearers.Length == 0) return;
        mFrame.Clear();
        mFrame.Add(new Frame(FrameKind.Command, Visitor.Number, VoiceCommands.SPEECH, new KeyValues(capacity: 1).PutBytes(VoiceCommands.PACKET, packet)));
        foreach (Link hearer in hearers) hearer.Send(mFrame.Written);
    }
}
