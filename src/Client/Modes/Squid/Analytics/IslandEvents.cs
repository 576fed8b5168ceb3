using Client;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using QZ.Core;
using RoomTask = Protocol.Rooms.Classic.Task;

namespace Tarsel.Analytics;

/// <summary>Sends the analytics of a match on the island, including tasks, votes and crowns.</summary>
public static class IslandEvents
{
    static GameManager Game => GameManager.GetInstance();
    static Protocol.Rooms.Game? Room => Game.GameData.Game;

    /// <summary>Data of the island; null in other matches. The extension property <c>MyTasks</c> returns an empty list for null.</summary>
    static SquidIslandData? Island => Room?.SquidIslandData;
    static Player? Me => Game.GameData.GetMyPlayer();
    static List<RoomTask> MyTasks => Island.MyTasks;

    /// <summary>"Won" if the player's squad has won the current race to the buzzer, else "Lost".</summary>
    static string GetMapMatchResult() => Island is { } island && Me is { } me && island.VoteBy == me.PlayerRole ? "Won" : "Lost";

    /// <summary>Number of mini-games that the squad has finished since it last came to the island.</summary>
    static int GetMapGameCompletedCount() => MyTasks.Count(task => task is { IsDone: true, ItemType: MapItemType.NONE });

    /// <summary>Number of all tasks that the squad has finished since it last came to the island, including the one to collect items.</summary>
    static int GetMiniGameCompletedCount() => MyTasks.Count(task => task.IsDone);
    static int GetMapCollectibleCount() => MyTasks.Sum(task => task.ItemType == MapItemType.NONE ? 0 : task.ItemsCollected);
    static int GetCrownCount() => Island?.PlayedGames?.Count(played => played.WonBy == Me?.PlayerRole) ?? 0;

    public static void SendMatchStartedEvents()
    {
        AnalyticsParameterTracking.IncrementTotalEventsStarted();
        GameDataAnalyticsHandler.Instance.SendMatchStartedEvents();
        QZGameAnalyticsDataHandler.Instance.TotalTaskCount = MyTasks.Count;
    }

    public static void SendMatchRoundStartedvent()
    {
        if (Room is { } room) QZGameAnalyticsDataHandler.LogMatchRoundStarted(CountLivingPlayers(room), GetRoundSpecificParameters());
    }

    public static void SendMatchRoundSummaryEvent()
    {
        if (Room is { } room) QZGameAnalyticsDataHandler.LogMatchRoundEnded(CountLivingPlayers(room), GetRoundSpecificParameters());
    }

    public static void SendMatchEndAnalyticsEvents()
    {
        AnalyticsParameterTracking.IncrementTotalEventsEnded();
        GameDataAnalyticsHandler.Instance.SendMatchEndAnalyticsEvents(didWin: Me is { } me && Room?.Winners?.Contains(me.Id) == true, new()
        {
            ["mapMatchPlayed"] = GetMapGameCompletedCount(),
            ["subGamePlayed"] = Island?.PlayedGames?.Count ?? 0,
            ["crownWon"] = GetCrownCount(),
            ["mapMatchResult"] = GetMapMatchResult(),
            ["taskPercentageCompleted"] = QZGameAnalyticsDataHandler.Instance.GetFinishedPercent(MyTasks),
        });
    }

    static int CountLivingPlayers(Protocol.Rooms.Game room) => room.Players.Count(player => !player.IsDead);

    static Dictionary<string, object?> GetRoundSpecificParameters()
    {
        var parameters = new Dictionary<string, object?>
        {
            ["ostraGameType"] = Util.GetSRTaskID(),
            ["minigameCompeleted"] = GetMiniGameCompletedCount(),
            ["mapMatchResult"] = GetMapMatchResult(),
            ["mapCollectible"] = GetMapCollectibleCount(),
        }.AddText("ostraEventId", Room?.EventId).AddText("ostraEventBucketId", Room?.BucketId);
        if (GetVotedGameDetails() is (var names, var votes))
        {
            parameters["votedGameName"] = names;
            parameters["votedGameCount"] = votes;
        }
        if (Room?.CurrentSquidGame == SquidGameType.HONEYCOMB && Me?.BattleRoyaleData is { } mine) parameters["shapeName"] = $"{mine.HoneycombShapeSelected}";
        if (Room?.CurrentSquidGame == SquidGameType.TUG_OF_WAR) parameters.AddText("teamName", Me?.Team);
        return parameters;
    }

    /// <summary>Codes of the rounds that could be voted for, and the number of votes for each; null if there was no vote.</summary>
    static (string Names, string Votes)? GetVotedGameDetails()
    {
        if (Island?.GamesForVote is not { Count: > 0 } offered) return null;
        string names = string.Join('_', offered.Select(game => CodeOf(game.Game)));
        string votes = string.Join('_', offered.Select(game => game.Votes.Count));
        return (names, votes);
    }

    /// <summary>The last part of a round's task id, e.g. "rg" of "sr.rg".</summary>
    static string CodeOf(SquidGameType game) => SquidQueries.KindOf(game)?.Task.Split('.')[^1] ?? "";
}
