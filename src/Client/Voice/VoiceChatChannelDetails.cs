using Protocol.Rooms;

namespace Client;

/// <summary>The voice channel in which a player belongs.</summary>
public readonly record struct VoiceChatChannelDetails(string playerId, string roomId, string tagId, VoiceChannelType? channelType, bool isRoomPublic);
