using Protocol.Rooms;
using Server.Rooms.Deduction;
using Server.Rooms.Deduction.Hide;
using Server.Rooms.Deduction.Prison;
using Server.Rooms.Party;
using Server.Rooms.Shooter;
using Server.Rooms.Squid;
using Server.Rooms.Squid.Island;

namespace Server.Rooms;

/// <summary>All modes that can be played, with their rules and numbers.</summary>
public static class GameModes
{
    public static IReadOnlyDictionary<GameMode, ModeEntry> All { get; } = new Dictionary<GameMode, ModeEntry>
    {
        // The texts are names of tables in `rules`: first the mode's own table, and at the end another one that its clients need.
        [GameMode.MURDER_MYSTERY] = ModeEntry.Classic("mystery", room => new MysteryMatch(room)),
        [GameMode.HIDE_N_SEEK] = ModeEntry.Classic("hide", room => new HideMatch(room)),
        [GameMode.COPS_N_ROBBERS] = ModeEntry.Classic("cops", room => new CopsMatch(room)),
        [GameMode.SQUID_ROYALE] = ModeEntry.Classic("playground", room => new PlaygroundMatch(room), "rounds"),
        [GameMode.SQUID_ISLAND] = ModeEntry.Classic("island", room => new IslandMatch(room), "rounds"),
        [GameMode.DEVIL_PLAYGROUND] = ModeEntry.OfActors("party", (room, onOver) => new PartyMatch(room, onOver)) with { IsForCompany = true },
        [GameMode.QUORREL] = ModeEntry.OfActors("rumble", (room, onOver) => new TeamMatch(room, onOver), "shooter"),
        [GameMode.BATTLE_ROYALE] = ModeEntry.OfActors("royale", (room, onOver) => new RoyaleMatch(room, onOver), "shooter"),
        [GameMode.ZOMBIE_MODE] = ModeEntry.WithoutRoom("zombie"),
    };
}
