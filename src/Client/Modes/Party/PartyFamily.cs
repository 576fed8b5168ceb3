/*
 * Describes Pool Party to the code that runs matches: its mode, walking rules, end screens,
 * emotes, drive mode hooks and score trackers. Fixed parts are created once, while the rest is
 * computed at each access from PartyRoom or the rules, so the answers follow the room's current
 * state.
 */
using System.Text.Json.Nodes;
using Protocol.Rooms;
using QZ.Core;

namespace Client;

/// <summary>Pool Party: squads compete in a series of short games.</summary>
public sealed class PartyFamily : MatchFamily
{
    public override IReadOnlyDictionary<GameMode, MatchTraits> Modes { get; } = new Dictionary<GameMode, MatchTraits>
    {
        [GameMode.DEVIL_PLAYGROUND] = new() { WaitsForSquads = true, LobbySides = () => MatchRules.Of<PartyRules>().Squads },
    };

    public override WalkRules Walk => MatchRules.Of<PartyRules>().Walk;

    public override string KeysPanel => "Party";

    public override RoleReveal RoleReveal { get; } = new PartyReveal();

    /// <summary>
    /// Built anew at each access, because place and victory are valid only once the match is over.
    /// A squad in place 3 gets a reason ending in "#3"; the winner, a player without a squad (place
    /// 0) and a spectator get an empty one.
    /// </summary>
    public override GameEndInfo GameEnd => new()
    {
        Address = "dpg_gameEndScreen",
        Show = (panel, _, _) => panel.Get<DPGGameEndScreen>()?.InitializeDPGGameEndScreen(),
        Title = "",
        IsWholeScreen = true,
        Reason = PartyRoom.MyPlace > 1 && !PartyRoom.IsWatching ? $"{ScriptLocalization.Get("YOUR SQUAD RANKED")} #{PartyRoom.MyPlace}" : "",
        audioClip = DPGGameEndScreen.DidIWin ? "Sting_Win" : "Sting_Lose",
    };

    public override IReadOnlyList<PopUp.Id> ResultScreens { get; } = [ScreenId.GameEndScreenId, ScreenId.DPGSquadStatsScreenId, ScreenId.GameEndStatsScreenId];

    public override bool IsInMatch => DPGGameManager.Instance is { startCallDone: true } && PartyRoom.PartyStatus != Statuses.DPG_GAME_END;

    /// <summary>
    /// Without a figure there is nothing to forbid emotes, so the answer is true.
    /// </summary>
    public override bool MayEmote => PartyRoom.MyFigure?.m_canEmote ?? true;

    public override Color? EmoteColor => PartyRoom.MyFigure is null ? null : GameManager.GetSquardColor(PartyRoom.MySquadId);

    public override string QuitQuestion => "SQUAD_QUIT_CONFIRM";

    public override void Report(JsonObject report) => PartyReport.AddTo(report);

    public override bool SetAutopilot(bool on) => PartyAutopilot.Switch(on);

    /// <summary>
    /// Picks the tracker by the id of the game; a game without a tracker of its own gives null, so
    /// callers must allow for that.
    /// </summary>
    public override RoundDataTracker? Track(string gameId, GameManager game, AcsEventSystem events, RoundDataTracker.RoundDataFetchedDel onRound) =>
        gameId switch
        {
            DPGGameManager.FloorIsLavaId => new FLDataTracker(game, events, onRound),
            DPGGameManager.CoinFrenzyId => new GFGDataTracker(game, events, onRound),
            DPGGameManager.PassTheBombId => new PTBDataTracker(game, events, onRound),
            _ => null,
        };
}
