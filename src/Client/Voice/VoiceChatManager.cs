using Protocol.Rooms;

namespace Client;

/// <summary>Keeps which voice channel the player belongs to. No service carries voices yet, so nobody is heard in it.</summary>
public sealed class VoiceChatManager
{
    public static VoiceChatManager Instance { get; private set; } = new();

    public VoiceChatChannelDetails? ChannelDetails { get; private set; }
    public VoiceChannelType SelectedVoiceChannelType => ChannelDetails?.channelType ?? VoiceChannelType.ALL;

    public static void Init() => Instance = new VoiceChatManager();

    public void SetupVoiceChat(VoiceChatChannelDetails details) => ChannelDetails = details;
    public void LeaveAllVoiceChannels() => ChannelDetails = null;
}
