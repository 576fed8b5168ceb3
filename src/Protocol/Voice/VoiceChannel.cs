using Protocol.Rooms;

namespace Protocol;

/// <summary>How the voice channels of a room are called.</summary>
public static class VoiceChannel
{
    /// <summary>Empty when there is no such channel.</summary>
    public static string IdOf(string? roomId, VoiceChannelType? type, string? tag)
    {
        roomId ??= "";
        if (type is null or VoiceChannelType.ALL) return roomId;
        return roomId.Length == 0 || string.IsNullOrEmpty(tag) ? "" : $"{roomId}_{tag}";
    }
}
