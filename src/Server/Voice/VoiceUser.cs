using Protocol;
using Server.Rooms;

namespace Server.Voice;

/// <summary>A player who is signed in to the voice chat. His speech goes straight to those who may hear it, past the rooms' thread.</summary>
public sealed class VoiceUser(Visitor visitor)
{
    readonly Allowance mPackets = new(perSecond: VoiceCommands.PacketsPerSecond * 1.2, reserve: VoiceCommands.PacketsPerSecond * 3);
    readonly FrameBuffer mFrame = new();
    volatile Link[] mHearers = [];

    public Visitor Visitor { get; } = visitor;
    public string Id { get; } = visitor.Account!.Id;

    /// <summary>Empty while he is in none.</summary>
    public string Channel { get; set; } = "";
    public bool IsMicMuted { get; set; }

    /// <summary>Set by the rooms' thread.</summary>
    public Link[] Hearers { get => mHearers; set => mHearers = value; }

    /// <summary>Called by the connection's own thread, one packet after the other. What is too much or too large is not passed on.</summary>
    public void Speak(KeyValues? data, DateTimeOffset now)
    {
        if (!mPackets.Takes(1, now) || data?.GetBytes(VoiceCommands.PACKET) is not { Length: > 0 and <= VoiceCommands.LargestPacket } packet) return;
        Link[] hearers = mHearers;
        if (hearers.Length == 0) return;
        mFrame.Clear();
        mFrame.Add(new Frame(FrameKind.Command, Visitor.Number, VoiceCommands.SPEECH, new KeyValues(1).PutBytes(VoiceCommands.PACKET, packet)));
        foreach (Link hearer in hearers) hearer.Send(mFrame.Written);
    }
}
