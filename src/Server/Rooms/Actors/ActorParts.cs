/*
 * Builds the components that describe an occupant on a newly created actor, stopping early for
 * spectators, with two builders that the room also calls to refresh an account's avatar and
 * record.
 */
using Protocol.Rooms;
using Protocol.Rooms.Acs;

namespace Server.Rooms;

/// <summary>Creates the components with which a room describes a player.</summary>
static class ActorParts
{
    /// <summary>
    /// Needs `IsSpectator` and `Seat` to be set already. The actor is passed separately, since
    /// `occupant.Actor` is still null or the removed one at this point.
    /// </summary>
    public static void Describe(RoomState state, Actor actor, Occupant occupant)
    {
        RoomPlayer account = occupant.Account;
        state.Set(actor, Types.PLAYER_IDS, new PlayerIds
        {
            SFSUserId = occupant.SfsUserId,
            SEId = account.Id,
            SquadId = occupant.SquadId,
            teamVoiceTag = occupant.SquadId,
            squadVoiceTag = occupant.SquadId,
        });
        state.Set(actor, Types.AVATAR, AvatarOf(account));
        state.Set(actor, Types.PLAYERGAME, RecordOf(account));
        state.Set(actor, Types.HERO, occupant.Hero.ToComponent());
        state.Set(actor, Types.PLAYER_STATUS, new PlayerStatus
        {
            PlayerInGameStatus = occupant.IsSpectator ? PlayerInGameStatus.SPECTATING : PlayerInGameStatus.IN_GAME,
        });
        state.Set(actor, Types.IS_ACTIVE, new Active { IsActive = true });
        state.Set(actor, Types.UPDATABLE_LATENCY, new LatencyComp());
        // Spectators have seat -1, so they get neither a seat index nor a position.
        if (occupant.IsSpectator) return;
        state.Set(actor, Types.POSITION_INDEX, new PositionIndex { Index = occupant.Seat });
        // Position messages refer to this component by a small number.
        state.Set(actor, Types.POSITION, new Position(), inline: true);
    }

    /// <summary>
    /// The account's trophy count replaces any entry that the statistics have under the same key.
    /// </summary>
    public static PlayerGame RecordOf(RoomPlayer account) =>
        new() { stats = new(account.Statistics) { [PlayerGame.TROPHIES_IN_STATS] = account.Trophies }, wallet = [] };

    /// <summary>
    /// A colour that is missing or no whole number becomes 0: "7" gives 7, "red" gives 0.
    /// </summary>
    public static Avatar AvatarOf(RoomPlayer account) => new()
    {
        Name = account.Name,
        Hat = account.Equipped.GetValueOrDefault("hat", EquippedItem.DefaultHat),
        HeroId = account.Equipped.GetValueOrDefault("skin", EquippedItem.DefaultSkin),
        Color = int.TryParse(account.Equipped.GetValueOrDefault("color"), out int colour) ? colour : 0,
        Pet = account.Equipped.GetValueOrDefault("pet", EquippedItem.None),
    };
}
