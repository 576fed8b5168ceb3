using System.Text.Json;
using Protocol.Rooms;

namespace Server.Rooms.Classic;

/// <summary>The settings that a classic room starts with, from the table of its mode.</summary>
static class ClassicSettings
{
    public static GameSettings For(RoomWorld world, RoomPlan plan, bool isPublic)
    {
        JsonElement rules = world.Content.Rules(plan.Rules);
        GameSettings settings = rules.TryGetProperty("options", out JsonElement options)
            ? GameContent.As<GameSettings>(options, plan.Rules)
            : new GameSettings { PlayerSpeed = 1 };
        // The tables count seconds, players are told milliseconds.
        settings.EmergencyCoolDown *= 1000;
        settings.DiscussionTimeout *= 1000;
        settings.VotingTimeout *= 1000;
        settings.KillCoolDown *= 1000;
        settings.HideCoolDown *= 1000;
        settings.HideEjectCoolDown *= 1000;
        settings.MazeCoolDown *= 1000;
        settings.CopsBackupTime *= 1000;
        LobbyRules.SizeRules size = world.Lobby.SizeOf(plan);
        settings.IsDefault = true;
        settings.IsPublic = isPublic;
        settings.Mode = plan.Mode;
        settings.Map = plan.Map;
        settings.EventId = plan.EventId;
        settings.MinPlayers = size.Mn;
        settings.MinPlayersToAutoStart = size.Ms;
        settings.MaxPlayers = size.Mx;
        settings.DefaultVoiceChannel = VoiceChannelType.ALL;
        return settings;
    }

    /// <summary>Takes over what a host may choose and leaves the rest as it is.</summary>
    public static bool Change(GameSettings settings, GameSettings wish, int people)
    {
        if (wish.MaxPlayers < people) return false;
        var own = (settings.IsPublic, settings.EventId, settings.Mode, settings.Map, settings.MinPlayers, settings.MaxPlayers, settings.MinPlayersToAutoStart);
        settings.WithSFS(wish.ToSFS());
        int most = own.MaxPlayers;
        (settings.IsPublic, settings.EventId, settings.Mode, settings.Map, settings.MinPlayers, _, settings.MinPlayersToAutoStart) = own;
        settings.MaxPlayers = Math.Clamp(wish.MaxPlayers, settings.MinPlayers, most);
        settings.PlayerSpeed = Math.Clamp(settings.PlayerSpeed, 0.5f, 3);
        settings.DiscussionTimeout = Math.Clamp(settings.DiscussionTimeout, 0, 300_000);
        settings.VotingTimeout = Math.Clamp(settings.VotingTimeout, 5_000, 300_000);
        settings.KillCoolDown = Math.Clamp(settings.KillCoolDown, 1_000, 300_000);
        settings.IsDefault = wish.IsDefault;
        return true;
    }
}
