using Protocol.Rooms;

namespace Client;

/// <summary>The party: squads meet in a row of short rounds, each another game.</summary>
public sealed class PartyFamily : MatchFamily
{
    public override IReadOnlyList<GameMode> Modes { get; } = [GameMode.DEVIL_PLAYGROUND];
}
