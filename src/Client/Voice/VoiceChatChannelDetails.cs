using Protocol;
using Protocol.Rooms;

namespace QZ.VoiceChat;

/// <summary>The voice channel that a player belongs to.</summary>
public readonly record struct VoiceChatChannelDetails(string playerId, string roomId, string tagId, VoiceChannelType? channelType, bool isRoomPublic)
{
    public string ChannelId => VoiceChannel.IdOf(roomId, channelType, tagId);
}
