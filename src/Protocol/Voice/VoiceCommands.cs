namespace Protocol;

/// <summary>
/// Commands and keys of the voice chat. A client signs in to the zone <see cref="ZONE"/> with a voice token and joins a channel of its room. The
/// server passes on packets of speech without reading them.
/// </summary>
public static class VoiceCommands
{
    public const string ZONE = "voice";

    /// <summary>Asks to join a channel: {ch, mic}. The server responds with <see cref="JOINED"/> or <see cref="REFUSED"/> for the same {ch}.</summary>
    public const string JOIN = "V-JN";
    public const string LEAVE = "V-LV";

    /// <summary>The player is in the channel: {ch, ps: all others there, each {no, id, mic}}.</summary>
    public const string JOINED = "V-JD";

    /// <summary>The player may not join the channel, or has been removed from it: {ch}.</summary>
    public const string REFUSED = "V-NO";

    /// <summary>Another player has joined the channel: {ch, no, id, mic}.</summary>
    public const string PERSON_CAME = "V-PC";

    /// <summary>Another player has left the channel: {ch, no, id, mic}.</summary>
    public const string PERSON_LEFT = "V-PL";

    /// <summary>The player has muted or unmuted the microphone: {mic}. The server reports this to the others in the channel: {ch, no, id, mic}.</summary>
    public const string MIC = "V-MC";

    /// <summary>A packet of speech: {p}. When the server passes it on, <see cref="Frame.Number"/> is the number of the speaker.</summary>
    public const string SPEECH = "v";

    public const string CHANNEL = "ch";
    public const string PEOPLE = "ps";
    public const string NUMBER = "no";
    public const string PLAYER_ID = "id";
    public const string IS_MIC_MUTED = "mic";
    public const string PACKET = "p";

    /// <summary>Largest packet of speech that the server accepts, in bytes. Normal ones have about 60.</summary>
    public const int LargestPacket = 300;

    /// <summary>Packets of speech in a second. Each contains 20 ms.</summary>
    public const int PacketsPerSecond = 50;
}
