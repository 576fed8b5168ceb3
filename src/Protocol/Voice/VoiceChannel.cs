using Protocol.Rooms;

namespace Protocol;

/// <summary>Ids of the voice channels of a room.</summary>
public static class VoiceChannel
{
    /// <summary>Id of a channel; empty if the room has no such channel.</summary>
    /// <param name="tag">Voice tag of the team or squad. The channel for all players needs none.</param>
    public static string IdOf(string? roomId, VoiceChannelType? type, string? tag)
    {
        roomId ??= "";
        if (type is null or VoiceChannelType.ALL) return roomId;
        return roomId.Length == 0 || string.IsNullOrEmpty(tag) ? "" : $"{roomId}_{tag}";
    }
}
