using Protocol.Rooms;
using Server.Rooms.Deduction;
using Server.Rooms.Deduction.Hide;
using Server.Rooms.Deduction.Prison;
using Server.Rooms.Party;
using Server.Rooms.Shooter;
using Server.Rooms.Squid;
using Server.Rooms.Squid.Island;

namespace Server.Rooms;

/// <summary>Every mode that the game has, with its rules and numbers: a mode that is not here can't be played.</summary>
public static class GameModes
{
    public static IReadOnlyDictionary<GameMode, ModeEntry> All { get; } = new Dictionary<GameMode, ModeEntry>
    {
        [GameMode.MURDER_MYSTERY] = ModeEntry.Classic("mystery", room => new MysteryMatch(room)),
        [GameMode.HIDE_N_SEEK] = ModeEntry.Classic("hide", room => new HideMatch(room)),
        [GameMode.COPS_N_ROBBERS] = ModeEntry.Classic("cops", room => new CopsMatch(room)),
        [GameMode.SQUID_ROYALE] = ModeEntry.Classic("playground", room => new PlaygroundMatch(room), "rounds"),
        [GameMode.SQUID_ISLAND] = ModeEntry.Classic("island", room => new IslandMatch(room), "rounds"),
        [GameMode.DEVIL_PLAYGROUND] = ModeEntry.OfActors("party", (room, isOver) => new PartyMatch(room, isOver)) with { IsForCompany = true, LongestName = 7 },
        [GameMode.QUORREL] = ModeEntry.OfActors("rumble", (room, isOver) => new TeamMatch(room, isOver), "shooter"),
        [GameMode.BATTLE_ROYALE] = ModeEntry.OfActors("royale", (room, isOver) => new RoyaleMatch(room, isOver), "shooter"),
        [GameMode.ZOMBIE_MODE] = ModeEntry.WithoutRoom("zombie"),
    };
}
