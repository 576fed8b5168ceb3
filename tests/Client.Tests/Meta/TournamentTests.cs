/*
 * Runs the tournament, leaderboard and league managers against one server held in memory, which
 * notes each request in Asked. Comparing that list with the expected calls shows which answers
 * came from a cache. Tests set Page, LeagueId and LeagueEnds before a request to choose the
 * answer. Most answers pass through Answer, which completes only after a yield, so TestGame.Wait
 * is needed to get the results.
 */
using Api;
using VelMora.Core;
using VelMora.Core.Models;
using VelMora.Core.Services;

namespace Client.Tests;

/// <summary>Tests how the client joins and caches tournaments and their leaderboards.</summary>
public sealed class TournamentTests : IDisposable
{
    readonly TestGame mGame = new();
    readonly Server mServer = new();

    public TournamentTests() => TestGame.StartManagers();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void Simultaneous_requests_join_a_tournament_once_and_its_data_is_cached()
    {
        var tournaments = new VLTournamentManager(mServer);
        // Without a retry, only a tournament that is already cached can be joined.
        Assert.Equal(ErrorCode.UnknownError, TestGame.Wait(tournaments.FetchAndJoinTournament("zun", "me", "cup", callDelay: 0, shouldRetry: false)).Status);

        // Both requests are started before either is waited for, so the second has to share the
        // work of the first.
        var first = tournaments.FetchAndJoinTournament("zun", "me", "cup", callDelay: 0, shouldRetry: true);
        var second = tournaments.FetchAndJoinTournament("zun", "me", "cup", callDelay: 0, shouldRetry: true);
        Assert.True(TestGame.Wait(first).Response!.isJoined);
        Assert.True(TestGame.Wait(second).Response!.isJoined);
        TestGame.Wait(tournaments.FetchTournament("zun", "me", "cup", isForceRefresh: false));
        // The list holds no trace of the refused attempt, of the second request or of the last
        // fetch: the first failed without asking the server, and the others were served by what
        // was already under way or cached.
        Assert.Equal(["fetch", "join"], mServer.Asked);
    }

    [Fact]
    public void New_leaderboard_rows_come_first_and_replace_older_ones_of_the_same_players()
    {
        var boards = new VLLeaderboardManager(mServer);
        // With three records a page, page 1 gives ann 1, bob 2 and cat 3, and page 2 gives dan 4
        // and bob 5. Merging puts page 2 in front and drops bob's old row with position 2.
        Fetch(1, "ann", "bob", "cat");
        Fetch(2, "dan", "bob");
        var known = boards.GetCachedLeaderboardForTournament("zun", "cup")!;
        Assert.Equal("dan4 bob5 ann1 cat3", string.Join(' ', known.Select(row => row.PlayerId + row.Position)));

        void Fetch(int page, params string[] players)
        {
            mServer.Page = players;
            var rows = TestGame.Wait(boards.FetchLeaderboard("zun", "me", "cup", page, numRecords: 3, delay: 0)).Response!;
            Assert.Equal(players, rows.Select(row => row.PlayerId));
        }
    }

    [Fact]
    public void The_trophy_league_is_fetched_again_when_a_new_season_has_begun()
    {
        // The constructor sets VLTournamentManager.Instance, which the leagues are fetched from.
        _ = new VLTournamentManager(mServer);
        var leagues = new TrophyLeagueManager();
        VLSDKManager.ServerTimestamp = 1000;
        mServer.LeagueId = "league-1";
        mServer.LeagueEnds = 2000;
        var first = TestGame.Wait(leagues.FetchCurrentTrophyLeague(fetchCached: true));
        // The league runs until 2000 and the time is 1000, so the very same object must come back.
        Assert.Same(first, TestGame.Wait(leagues.FetchCurrentTrophyLeague(fetchCached: true)));

        // The time is exactly the end of the first league, which already counts as over, even
        // though fetchCached is true.
        VLSDKManager.ServerTimestamp = 2000;
        mServer.LeagueId = "league-2";
        mServer.LeagueEnds = 3000;
        var second = TestGame.Wait(leagues.FetchCurrentTrophyLeague(fetchCached: true));
        Assert.NotNull(second);
        Assert.Same(leagues.GetCachedLeague("league-2"), second);
        Assert.Equal(["league-1", "league-2"], mServer.Asked);
    }

    sealed class Server : IVLTournamentClientService
    {
        public readonly List<string> Asked = [];
        public string[] Page = [];
        public string LeagueId = "";
        public long LeagueEnds;

        /// <summary>
        /// The type argument is spelled out because a task of VLProtoTournamentEntry responses
        /// wouldn't convert to the declared return type.
        /// </summary>
        public Task<VLAPIResponse<VLTournamentEntry>> FetchTournament(string gameId, string playerId, string tournamentId) =>
            Answer<VLTournamentEntry>("fetch", new VLProtoTournamentEntry(new TournamentEntry { Id = tournamentId }));

        public Task<VLAPIResponse<bool>> JoinTournament(string gameId, string playerId, string tournamentId) => Answer("join", response: true);

        public Task<VLAPIResponse<VLLeaderboardReply>> GetLeaderboard(
            string gameId, string playerId, string tournamentId, int pageNum, int numRecordsPerPage)
        {
            // Positions count from 1 across pages: page 2 with 3 records a page starts at (2 - 1)
            // * 3 + 1 = 4.
            int firstPosition = (pageNum - 1) * numRecordsPerPage + 1;
            var entries = Page.Select((player, row) => new LeaderboardEntry
            {
                Position = firstPosition + row,
                Player = new PlayerReference { PlayerForGame = new PlayerGame { PlayerId = player } },
            });
            return Answer("page", new VLLeaderboardReply(new LeaderboardReply { Status = new Status(), Standings = { entries } }));
        }

        /// <summary>
        /// Notes the league's id instead of a call name, so Asked tells which season each request
        /// was answered with.
        /// </summary>
        public Task<VLAPIResponse<List<VLTournamentEntry>>> GetAvailableTournaments(string gameId, string playerId, params TournamentType[] tournamentTypes) =>
            Answer<List<VLTournamentEntry>>(LeagueId, [new() { id = LeagueId, type = TournamentType.League, endTime = LeagueEnds }]);

        /// <summary>
        /// Bypasses Answer, so requests for a configuration don't show up in the lists that the
        /// tests compare.
        /// </summary>
        public async Task<VLAPIResponse<TournamentConfig>> FetchTournamentConfig(string tournamentId, string configId)
        {
            await Task.Yield();
            return new(ErrorCode.Success, message: "", new TournamentConfig());
        }

        public Task<VLAPIResponse<bool>> LeaveTournament(string gameId, string playerId, string tournamentId) => throw new NotSupportedException();
        public Task<VLAPIResponse<List<VLTournamentEntry>>> GetPendingRewards(string gameId, string playerId) => throw new NotSupportedException();
        public Task<VLAPIResponse<bool>> ClaimReward(string gameId, string playerId, string tournamentId) => throw new NotSupportedException();
        public Task<VLAPIResponse<VLLeaderboardReply>> GetStanding(
            string gameId, string playerId, string tournamentId, int numRecordsBefore, int numRecordsAfter) => throw new NotSupportedException();

        /// <summary>
        /// The call is noted before the yield, so Asked keeps the order in which requests began,
        /// not the order in which they finished.
        /// </summary>
        async Task<VLAPIResponse<T>> Answer<T>(string call, T response)
        {
            Asked.Add(call);
            await Task.Yield();
            return new(ErrorCode.Success, message: "", response);
        }
    }
}
