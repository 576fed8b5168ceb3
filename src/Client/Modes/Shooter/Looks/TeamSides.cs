using Protocol.Rooms;

namespace Client;

/// <summary>The two teams of a match, as the local player sees them.</summary>
static class TeamSides
{
    public const string kRed = Ids.SQUADR;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    /// <summary>The local player's squad; the blue one for spectators.</summary>
    public static string Mine
    {
        get
        {
            Actor? me = Room.MyPlayer();
            string? squad = me.IsSpectator() ? null : me.PlayerIds()?.SquadId;
            return squad ?? Ids.SQUADB;
        }
    }

    public static string Other => Mine == Ids.SQUADB ? kRed : Ids.SQUADB;

    /// <summary>The squad in whose colour a player is shown.</summary>
    public static string? ShownSquadOf(Actor? player)
    {
        if (!Game.isSwitchTeamColor) return player.PlayerIds()?.SquadId;
        // The local player is in the red squad, but sees their own squad in blue.
        return player.IsInMySquad() ? Ids.SQUADB : kRed;
    }

    public static Color ColorOf(string? squadId) => Util.GetColor(GameManager.GetPumbleWarSquardColorCode(squadId));

    public static Color ColorOf(Actor? player) => ColorOf(ShownSquadOf(player));

    public static Color LightColorOf(Actor? player) => Util.GetColor(GameManager.GetPumbleWarSquardLiteColorCode(ShownSquadOf(player)));

    public static List<string> IdsOf(string squadId) => Room.FindOne(Types.SQUAD, squadId).FindOne<Squad>(Types.SQUAD_COMP)?.Players ?? [];

    public static List<Actor> PlayersOf(string squadId) => [.. Room.Players().Where(player => !player.IsSpectator() && player.PlayerIds()?.SquadId == squadId)];
}
