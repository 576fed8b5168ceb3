using Protocol;
using Protocol.Rooms;
using VelMora.Core;

namespace Server.Voice;

/// <summary>What the voice chat needs to know about one player of a room.</summary>
/// <param name="Setting">The room's <see cref="VoiceChat"/> setting as a number. <see cref="VoiceChatSettingType"/> has the same numbers.</param>
public sealed record VoicePlace(string RoomCode, bool IsPublic, int Setting, SubState State)
{
    public IEnumerable<VoiceChannelType> Kinds { get; init; } = [VoiceChannelType.ALL];
    public string TeamTag { get; init; } = "";
    public string SquadTag { get; init; } = "";
    public bool IsAlive { get; init; } = true;
    public bool IsSpectator { get; init; }

    /// <summary>Whether the player belongs to the channel.</summary>
    public bool Has(string channel) => channel.Length > 0 && Kinds.Any(kind => ChannelOf(kind) == channel);

    public bool LetsJoin(VoiceChatSettingsConfigManager rules)
    {
        // Only None and Off come before the settings with a voice chat.
        bool hasVoiceChat = Setting > (int)VoiceChatSettingType.Off;
        return hasVoiceChat && (!IsSpectator || rules.CanSpectatorsJoinVoiceChat);
    }

    string ChannelOf(VoiceChannelType kind)
    {
        // The channel for all players ignores the tag.
        string tag = kind == VoiceChannelType.SQUAD ? SquadTag : TeamTag;
        return VoiceChannel.IdOf(RoomCode, kind, tag);
    }
}
