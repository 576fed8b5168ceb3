using System.Text.Json;
using Protocol.Rooms;

namespace Server.Rooms.Classic;

/// <summary>Settings of classic rooms, from the table of their mode.</summary>
static class ClassicSettings
{
    public static GameSettings For(RoomWorld world, RoomPlan plan, bool isPublic)
    {
        // Read returns a new record each time, so it can be changed here.
        GameSettings settings = world.Content.Rules.Read<ClassicRules>(world.Modes[plan.Mode].Numbers, plan.Rules).Options;
        // The tables contain seconds, but clients expect milliseconds.
        settings.EmergencyCoolDown *= 1000;
        settings.DiscussionTimeout *= 1000;
        settings.VotingTimeout *= 1000;
        settings.KillCoolDown *= 1000;
        settings.HideCoolDown *= 1000;
        settings.HideEjectCoolDown *= 1000;
        settings.MazeCoolDown *= 1000;
        settings.CopsBackupTime *= 1000;
        LobbyRules.SizeRules size = plan.SizeIn(world.Lobby);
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

    /// <summary>The plan for the mode and map that a host asks for; null if the room can't change to it.</summary>
    public static RoomPlan? PlanFor(RoomWorld world, RoomPlan current, GameMode mode, GameMap map)
    {
        if ((mode, map) == (current.Mode, current.Map)) return current;
        // A room can only change between the deduction modes, and not at an event.
        if (current.EventId.Length > 0 || !IsDeduction(current.Mode) || !IsDeduction(mode)) return null;
        return world.Events.ByMode(mode, map);
    }

    /// <summary>
    /// The settings that a room gets when its host requests others. A public room always gets those of the mode. In a private room, the host can change the
    /// options that the mode offers, each within its range.
    /// </summary>
    /// <param name="keepsDefaults">True to take only the lock and the hidden code from the request.</param>
    public static GameSettings Grant(RoomWorld world, RoomPlan plan, GameSettings request, bool keepsDefaults)
    {
        GameSettings settings = For(world, plan, request.IsPublic);
        if (request.IsPublic) return settings;
        settings.IsDefault = keepsDefaults;
        settings.LockRoom = request.LockRoom;
        settings.HideRoomCode = request.HideRoomCode;
        if (keepsDefaults) return settings;
        foreach (JsonElement item in world.Content.Config("jsons/zor_gameSettingsUI").GetProperty("zor_gamesettings_UI").EnumerateArray())
        {
            var option = (GameSettingOption)item.GetProperty("gs_op").GetInt32();
            float value = request.Read(option);
            if (!Lists(item.GetProperty("mode"), plan.Mode) || !float.IsFinite(value)) continue;
            (float least, float most) = RangeOf(item, plan.Mode);
            // Options that are only switched on or off take isOn, all others the number.
            settings.Write(option, Math.Clamp(value, least, most), isOn: value == 1);
        }
        return settings;
    }

    static bool IsDeduction(GameMode mode) => mode is GameMode.MURDER_MYSTERY or GameMode.HIDE_N_SEEK or GameMode.COPS_N_ROBBERS;

    static bool Lists(JsonElement modes, GameMode mode) => modes.EnumerateArray().Any(listed => listed.GetInt32() == (int)mode);

    static (float Least, float Most) RangeOf(JsonElement item, GameMode mode)
    {
        if ((GameSettingValueUpdateType)item.GetProperty("op_typ").GetInt32() != GameSettingValueUpdateType.eDropDown)
            return (item.GetProperty("min_val").GetSingle(), item.GetProperty("max_val").GetSingle());
        // Either each entry names its modes, or all modes share one list.
        int choices = item.GetProperty("dp_opn_mode").EnumerateArray().Count(value => Lists(value.GetProperty("ga_md"), mode));
        if (choices == 0) choices = item.GetProperty("dp_opn").GetArrayLength();
        // The value is the index of the chosen entry.
        int last = Math.Max(0, choices - 1);
        return (0, last);
    }
}
