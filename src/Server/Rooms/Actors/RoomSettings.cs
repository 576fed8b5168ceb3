using System.Globalization;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>Fills in the settings that an actor room sends to its players.</summary>
static class RoomSettings
{
    public static GeneralSettings For(RoomWorld world, RoomPlan plan, string code)
    {
        var rules = world.Content.Rules.Read<LineRules>();
        var settings = new GeneralSettings
        {
            GameId = Guid.NewGuid().ToString("N"),
            MatchId = Guid.NewGuid().ToString("N"),
            SessionId = Guid.NewGuid().ToString("N"),
            code = code,
            playerSpeed = 1,
            refreshRate = rules.Hz,
            // The next three have no effect: clients don't slow down players with a slow connection.
            latencyThresholdForSpeedCompensation = 1000,
            minLatencySpeedMultiplier = 1,
            latencySpeedFactor = 300,
            registerKillLatencyThreshold = rules.Latency.KillRegistration,
            bulletFireCompensationLatency = rules.Latency.BulletCompensation,
            ptbButtonCoolTimer = 1,
            ptbAutoPassTimer = 5,
        };
        Apply(world, plan, settings);
        return settings;
    }

    /// <summary>Sets what depends on the plan.</summary>
    public static void Apply(RoomWorld world, RoomPlan plan, GeneralSettings settings)
    {
        LobbyRules.SizeRules size = plan.SizeIn(world.Lobby);
        settings.eventId = plan.EventId;
        settings.Mode = plan.Mode;
        settings.Map = plan.Map;
        settings.minNeeded = size.Mn;
        settings.maxPlayers = size.Mx;
        settings.minAutoStart = size.Ms;
        settings.voiceChat = world.Lobby.Voice.GetValueOrDefault(((int)plan.Mode).ToString(CultureInfo.InvariantCulture), (int)VoiceChat.ALWAYS);
        settings.VoiceChannels = [.. world.Lobby.VoiceKinds.GetValueOrDefault(plan.IsSolo ? "plain" : "squads") ?? []];
        // The last channel is the narrowest: that of the squad, if there are squads.
        settings.defaultVoiceChannel = settings.VoiceChannels.Count > 0 ? (VoiceChannelType)settings.VoiceChannels[^1] : VoiceChannelType.ALL;
    }
}
