namespace Protocol;

/// <summary>
/// What the voice chat says over the realtime link: a player signs in to the zone <see cref="ZONE"/> with a voice token
/// and joins the channel that his room gives him. Packets of speech pass through as they are.
/// </summary>
public static class VoiceCommands
{
    public const string ZONE = "voice";

    /// <summary>A channel to join: {ch, mic}. Answered by <see cref="JOINED"/> or <see cref="REFUSED"/> with the same {ch}.</summary>
    public const string JOIN = "V-JN";
    public const string LEAVE = "V-LV";

    /// <summary>I am in the channel: {ch, ps: everybody else there, each {no, id, mic}}.</summary>
    public const string JOINED = "V-JD";

    /// <summary>I am not, or no longer, in the channel: {ch}.</summary>
    public const string REFUSED = "V-NO";

    /// <summary>Somebody else came {ch, no, id, mic}, left {ch, id}, or switched his microphone {ch, id, mic}. Mine I tell by {mic}.</summary>
    public const string PERSON_CAME = "V-PC";
    public const string PERSON_LEFT = "V-PL";
    public const string MIC = "V-MC";

    /// <summary>A packet of speech, {p}; from the server the frame's number tells whose it is.</summary>
    public const string SPEECH = "v";

    public const string CHANNEL = "ch";
    public const string PEOPLE = "ps";
    public const string NUMBER = "no";
    public const string PLAYER_ID = "id";
    public const string IS_MIC_MUTED = "mic";
    public const string PACKET = "p";

    /// <summary>Bytes; an honest packet has about 60.</summary>
    public const int LargestPacket = 300;

    /// <summary>Packets a second: each holds 20 ms.</summary>
    public const int PacketsPerSecond = 50;
}
