/*
 * Stands in for one player's client in a classic room and turns what it has received into lines of
 * text that a test can compare. The constructor puts a recorder on the seat and asks for the full
 * state, Listen passes each recorded frame to Hear, and Hear merges it into one Game and counts
 * it. Facts describes that gradually built game, FactsAnew a new one made from a single full
 * state, so a difference between them points to a change that the updates didn't convey. Nothing
 * is taken in by itself: call Listen before reading Facts or Heard.
 */
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;
using Task = Protocol.Rooms.Classic.Task;
using Timer = Protocol.Rooms.Classic.Timer;

namespace Server.Tests.Rooms;

/// <summary>The client of a player in a staged match. It knows only what the room has sent.</summary>
sealed class StagedClient
{
    /// <summary>Messages that aren't counted, because they come all the time or can be recognised by what they change.</summary>
    static readonly HashSet<string> sUncounted =
    [
        RoomHandleCommands.GAME_POSITIONS_UPDATED, RoomHandleCommands.GAME_TIMER_UPDATE, RoomHandleCommands.PLAYER_TIMER_UPDATE,
        RoomHandleCommands.GAME_STATUS_UPDATED, RoomHandleCommands.GAME_FULLSTATE, RoomHandleCommands.NEW_CHAT_MESSAGE,
        RoomHandleCommands.PLAYER_MATCH_START_STATS,
    ];

    /// <summary>
    /// Turns the command in a frame into a readable name for the keys of Heard. Hear throws if a
    /// counted command is missing here.
    /// </summary>
    static readonly Dictionary<string, string> sCommandNames = FightJournalTests.NamesIn(typeof(RoomHandleCommands));

    readonly ClassicRoom mRoom;
    readonly VisitorRecorder mRecorder;
    readonly string mId;
    readonly Dictionary<string, int> mHeard = [];
    Game mGame = new();

    /// <summary>
    /// The recorder's visitor must be on the seat before the request goes out, because the room is
    /// asked in that visitor's name. The answer stays in the recorder until the first Listen.
    /// </summary>
    public StagedClient(ClassicRoom room, ClassicSeat seat)
    {
        mRoom = room;
        mId = seat.Id;
        mRecorder = new VisitorRecorder(room, seat.Account);
        seat.Visitor = mRecorder.Visitor;
        room.Receive(seat.Visitor, RoomSendCommands.REFRESH_FULL_STATE, new KeyValues());
    }

    /// <summary>How often each message has been received so far, by its name and details. Leaves out those of <see cref="sUncounted"/>.</summary>
    public IReadOnlyDictionary<string, int> Heard => mHeard;

    /// <summary>Handles the messages that have arrived since the last call.</summary>
    public void Listen() => mRecorder.Take().ForEach(frame => Hear(frame));

    /// <summary>
    /// The order matters: a reset comes first, so that a state in the same message fills the new
    /// game, and the uncounted messages are dropped only after they have changed the game. A frame
    /// without data is neither merged nor counted.
    /// </summary>
    void Hear(in Frame frame)
    {
        if (frame.Data is not { } data) return;
        if (data.GetBool(ResponseKeys.RESET_GAME)) mGame = new Game();
        // As in the real client, a position alone isn't enough to add an unknown player.
        if (data.GetObject(ResponseKeys.GAME) is { } game) mGame.WithSFS(game, mId, addPlayers: frame.Name != RoomHandleCommands.GAME_POSITIONS_UPDATED);
        if (sUncounted.Contains(frame.Name)) return;
        // The details are part of the key, so the same command with other details has a count of
        // its own.
        string heard = $"{sCommandNames[frame.Name]} {DetailsOf(data)}";
        mHeard[heard] = mHeard.GetValueOrDefault(heard) + 1;
    }

    /// <summary>Returns what a message says besides the state of the game.</summary>
    static KeyValues DetailsOf(KeyValues data)
    {
        // Event data is preferred, even if the message carries a game as well. A message with a
        // game alone yields empty details, which keeps the whole state out of the key, and one
        // with neither is returned as it is.
        if (data.GetObject(ResponseKeys.EVENT_DATA) is { } details) return details;
        return data.Has(ResponseKeys.GAME) ? new KeyValues() : data;
    }

    /// <summary>Lists what the player's client knows about the match. Players appear by their IDs.</summary>
    public IEnumerable<string> Facts() => FactsOf(mGame);

    /// <summary>Describes what the player would know after reconnecting now, when the whole state is sent at once.</summary>
    public IEnumerable<string> FactsAnew()
    {
        // The room has to answer within this call, as the answer is read right after it as the
        // last recorded frame. Frames that were still waiting are taken along and don't reach
        // mGame, so call Listen first.
        mRoom.Receive(mRecorder.Visitor, RoomSendCommands.REFRESH_FULL_STATE, new KeyValues());
        KeyValues state = mRecorder.Take().Last().Data!.GetObject(ResponseKeys.GAME)!;
        // Starts from an empty game, so nothing that mGame remembers can cover up a gap in the
        // full state.
        return FactsOf(new Game().WithSFS(state, mId, addPlayers: true));
    }

    /// <summary>
    /// The lines are produced while the caller enumerates them, so copy them to a list if they are
    /// to be compared after another Listen. Missing values give no line.
    /// </summary>
    static IEnumerable<string> FactsOf(Game game)
    {
        yield return $"it is {game.GameStatus}, then {game.NextStatus}";
        yield return $"the bar is at {game.CompletedTaskCount} of {game.TotalTaskCount}, {game.DevilsLeft} devils";
        if (game.MeetingCalledBy is { } caller) yield return $"{caller} has called";
        if (game.Ejected is { } ejected) yield return $"{ejected} has to go";
        if (game.Winner is { } winner) yield return $"{winner}S have won, {game.Highlight}: {string.Join(' ', game.Winners ?? [])}";
        if (game.MazeState is { } maze) yield return $"the maze is {maze.MazeStatus} {maze.PlayerId} for {string.Join(' ', maze.ForPlayers ?? [])}";
        foreach (PlayerVotingResult votes in game.VotingResults ?? [])
            yield return $"{votes.ToPlayerId} has {votes.Count} votes of {string.Join(' ', votes.ByPlayers)}";
        // The two lists read in opposite ways: a sabotage that is done means damage, while a
        // repair matters as long as it isn't done.
        foreach (Task broken in game.Sabotages?.Where(kind => kind.IsDone) ?? []) yield return $"{broken.Id} is broken";
        foreach (Task repair in game.SabotageFixes?.Where(IsOpen) ?? []) yield return $"{repair.Id} is to be mended";
        // The state of a vote alone isn't enough. Without its timer it gives no line.
        if (game.KickByVotesState is { } vote && game.Timers!.ContainsKey(TimerType.KICK_VOTE_IN))
            yield return $"{vote.ToPlayer} shall go, say {string.Join(' ', vote.KickVotes)} of {vote.VotesNeeded}, but not {string.Join(' ', vote.SkipVotes)}";
        foreach (string clock in ClocksOf(game.Timers)) yield return clock;
        foreach (PlayerChat line in game.Chats ?? []) yield return $"{line.PlayerId} says {line.Message}";
        foreach (string fact in FactsOf(game.SquidIslandData)) yield return fact;
        if (game.CurrentSquidGame != SquidGameType.NONE) yield return $"they play {game.CurrentSquidGame}, round {game.CurrentSquidGameRound}";
        // Players who have left are listed too, after the others.
        foreach (Player player in game.PlayersInclGameEnd!.Concat(game.LeftPlayers ?? []))
            foreach (string fact in FactsOf(player)) yield return $"{player.Id} {fact}";
    }

    static IEnumerable<string> FactsOf(SquidIslandData? island)
    {
        if (island is null) yield break;
        if (island.VoteBy != PlayerRole.NONE) yield return $"{island.VoteBy}S choose the game";
        foreach (SquidIslandGameData offered in island.GamesForVote ?? [])
            yield return $"{offered.Game} is offered, wanted by {string.Join(' ', offered.Votes)}";
        // Index counts from 0, so the first game played appears as round 1.
        foreach (var (round, played) in (island.PlayedGames ?? []).Index())
            yield return $"round {round + 1}, {played.Game}, was won by {played.WonBy}S";
        foreach (var (side, tasks) in new[] { ("PUMBLES", island.PumbleTasks), ("DEVILS", island.GuardTasks) })
            foreach (Task task in tasks ?? [])
                yield return $"{side} have {(task.IsDone ? "done" : "to do")} {task.Id}, {task.ItemsCollected} of {task.ItemsNeeded}";
        // An empty list, or one with everything collected, still gives a line with 0, and only a
        // missing list gives none.
        if (island.Items is { } items) yield return $"{items.Count(item => !item.Collected)} things lie about";
    }

    /// <summary>
    /// Yields a line only for what is set or differs from the usual, without the player's ID, which
    /// the caller puts in front.
    /// </summary>
    static IEnumerable<string> FactsOf(Player player)
    {
        if (player.IsDevil) yield return "is a devil";
        if (player.IsDead) yield return $"is dead, {player.DeadReason}";
        if (player.DeadAt is not null) yield return "has left his body";
        if (player.IsCaptured) yield return $"sits in {player.CapturedCell}";
        if (player.IsInvincible) yield return "can't be touched";
        if (player.InMazeActivation) yield return "is on the trapdoor";
        if (player.MazeFinishedAt > 0) yield return "is through the maze";
        if (player.VotedFor.Length > 0) yield return $"votes for {player.VotedFor}";
        if (player.AllTasksDone) yield return "has done all his tasks";
        if (player.IsPetPowerActive) yield return "is helped by his pet";
        if (player.IsAutoCompleteEnabled) yield return $"lets his tasks do themselves, now {player.AutoCompleteTaskId}";
        if (player.EmergencyMeetingsLeft > 0) yield return $"may ring {player.EmergencyMeetingsLeft} times";
        // The pattern demands a length above zero, so a null ID and an empty one both count as not
        // being in a vent.
        if (player.Position is { VentId.Length: > 0 } below) yield return $"is in vent {below.VentId}";
        if (player.Position is { HiddenAtId.Length: > 0 } inside) yield return $"is inside {inside.HiddenAtId}";
        if (Position.Nowhere.Equals(player.Position)) yield return "is far off";
        if (player.Team.Length > 0) yield return $"plays for {player.Team}";
        if (player.PlayerCustomData is { IsEliminatedCurrentGame: true }) yield return "has lost this game";
        if (player.PlayerCustomData is { TouchDownLocation.Length: > 0 } holds) yield return $"holds {holds.TouchDownLocation}";
        if (player.InGameStatus != PlayerInGameStatus.IN_GAME) yield return $"is {player.InGameStatus}";
        // Joined before the check, so that a player with no open task gives no line rather than an
        // empty list.
        string open = string.Join(' ', player.Tasks?.Where(IsOpen).Select(task => task.Id) ?? []);
        if (open.Length > 0) yield return $"can do {open}";
        foreach (string clock in ClocksOf(player.Timers)) yield return clock;
    }

    static bool IsOpen(Task task) => task is { Enabled: true, IsDone: false };

    /// <summary>
    /// A timer that has run out gives no line, even if it is still in the dictionary. The filter
    /// uses the time left, but the text shows TimeLeftStartInSec, with at most one decimal and a
    /// point in any culture: 12.5 becomes "12.5 s" and 30 becomes "30 s".
    /// </summary>
    static IEnumerable<string> ClocksOf(Dictionary<TimerType, Timer>? timers) =>
        from timer in timers?.Values ?? Enumerable.Empty<Timer>()
        where timer.TimeLeftInSec > 0
        select FormattableString.Invariant($"{timer.TimerType} {(timer.IsPaused ? "stands still" : "runs")}, {timer.TimeLeftStartInSec:0.#} s");
}
