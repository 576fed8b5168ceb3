using Protocol.Rooms;
using QZ.Core;

namespace Client;

/// <summary>The party: squads meet in a row of short rounds, each another game.</summary>
public sealed class PartyFamily : MatchFamily
{
    public override IReadOnlyList<GameMode> Modes { get; } = [GameMode.DEVIL_PLAYGROUND];

    public override string QuitQuestion => "SQUAD_QUIT_CONFIRM";

    public override RoundDataTracker? Track(string gameId, GameManager game, AcsEventSystem events, RoundDataTracker.RoundDataFetchedDel onRound) =>
        gameId switch
        {
            Ids.FIL_STATUS => new FLDataTracker(game, events, onRound),
            Ids.GFG_STATUS => new GFGDataTracker(game, events, onRound),
            Ids.PTB_STATUS => new PTBDataTracker(game, events, onRound),
            _ => null,
        };
}
