/*
 * Checks what the client keeps, drops or repeats when a profile is set while a player is already
 * signed in. Each test signs in the first player through SignIn, prepares some state or a pending
 * request, and then calls SetProfile with either the same id or another one. The row with the same
 * id is the counter-check: it shows that a loss comes from the change of player and not from
 * setting a profile as such.
 */
using Api;
using Engine;
using Grpc.Core;
using QZ_MiniTasks;
using VelMora.Core;
using VelMora.Core.Models;

namespace Client.Tests;

public sealed class ChangeOfAccountsTests
{
    /// <summary>Ids of the player who is signed in at first, and of another one.</summary>
    const string kFirstPlayer = "before", kOtherPlayer = "now";

    static VLSDK Sdk => VLSDKManager.Instance.SDK;

    [Theory]
    [InlineData(kFirstPlayer, true)]
    [InlineData(kOtherPlayer, false)]
    public void Only_settings_of_the_computer_are_kept_when_another_player_signs_in(string nextPlayer, bool stays)
    {
        using var computer = new TestGame();
        SignIn();
        var game = GameManager.GetInstance();
        Sdk.CurrPlayerGame = new VLPlayerGame(kFirstPlayer, VLConstants.ClientGameId);
        VLSDKManager.Instance.BlockedList = [];
        // The largest possible end time keeps the timer from running out by itself, so only the
        // change of player can remove it.
        GameTimerManager.Instance.AddTimer(new TimerArgs { id = "cslot_0", endTimeStamp = long.MaxValue, type = TimerTypes.Single });
        game.ProfileManager.HeroUpgradeCount = 3;
        game.ProfileManager.StoredGameFps = 144;
        QZ_SoundManager.Instance.SetSFXVolumeLevel(0.25f);

        Sdk.Accounts.SetProfile(new VLPlayerProfile { playerId = nextPlayer });

        // These four belong to the player and must vanish with a change of player. The frame rate
        // and the volume below belong to the computer, so they are compared with fixed values in
        // both rows.
        Assert.Equal(stays, Sdk.CurrPlayerGame != null);
        Assert.Equal(stays, VLSDKManager.Instance.BlockedList != null);
        Assert.Equal(stays, GameTimerManager.Instance.GetTimerWithId("cslot_0") != null);
        Assert.Equal(stays, game.ProfileManager.HeroUpgradeCount == 3);
        Assert.Equal(144, game.ProfileManager.StoredGameFps);
        Assert.Equal(0.25f, QZ_SoundManager.SFXVolumeLevel);
    }

    [Theory]
    [InlineData(kFirstPlayer, ErrorCode.Success)]
    [InlineData(kOtherPlayer, GRPCClientBase.kTooLate)]
    public void A_late_response_for_the_previous_player_is_dropped(string nextPlayer, ErrorCode expected)
    {
        using var computer = new TestGame();
        SignIn();
        var answer = new TaskCompletionSource<GetPlayerReply>();
        var call = SlowClient.Ask(answer.Task);
        // Lets the call get under way for the first player. The answer is completed only after the
        // next profile is set, which makes it a late one.
        App.Advance(0.1f);
        Sdk.Accounts.SetProfile(new VLPlayerProfile { playerId = nextPlayer });
        answer.SetResult(new GetPlayerReply { Status = new() { Code = ErrorCode.Success } });
        // The server's reply is a success in both rows. For another player the caller gets
        // kTooLate instead.
        Assert.Equal(expected, TestGame.Wait(call).Status);
    }

    /// <param name="failures">Number of failures in the log: the first call and its repetition, or none if another player has signed in.</param>
    [Theory]
    [InlineData(kFirstPlayer, 2)]
    [InlineData(kOtherPlayer, 0)]
    public void A_purchase_without_a_response_is_sent_again_only_for_the_same_player(string nextPlayer, int failures)
    {
        using var computer = new TestGame();
        SignIn();
        var failed = 0;
        // Counts failed attempts by their line in the log, because the callback comes only once,
        // at the end. The hook is static, so the finally block must remove it.
        Log.Written = line =>
        {
            if (line.StartsWith("MakePurchaseRequest failed", StringComparison.Ordinal)) failed++;
        };
        var answer = new TaskCompletionSource<PurchaseResponse>();
        try
        {
            // SignIn has taken the game offline. The request must start with a working network and
            // a delay, so that the profile and the network can change while it is pending.
            NetworkTrouble.IsOffline = false;
            NetworkTrouble.DelayMilliseconds = 100;
            new GameCurrencyPurchaseHandler(PurchaseManager.Instance).Purchase(
                new() { item = new GameElement { Id = "hat" }, currencyTypeUsed = "gold", callback = answer.SetResult });
            // While the request is still delayed, a player signs in and the network fails.
            Sdk.Accounts.SetProfile(new VLPlayerProfile { playerId = nextPlayer });
            NetworkTrouble.IsOffline = true;
            TestGame.Wait(answer.Task);
        }
        finally
        {
            Log.Written = null;
            NetworkTrouble.DelayMilliseconds = 0;
        }
        // With the same player the first attempt and its repetition both fail, which makes 2. With
        // another player neither may leave a failure in the log.
        Assert.Equal(failures, failed);
    }

    /// <summary>
    /// Sets the profile directly instead of through SetProfile, so that the call in the test is the
    /// first change of account. Call it after creating the TestGame.
    /// </summary>
    static void SignIn()
    {
        Tarsel.LocalStorage.InitializeProvider();
        TestGame.GoOffline();
        GameManager.GetInstance();
        Sdk.CurrPlayerProfile = new VLPlayerProfile { playerId = kFirstPlayer };
    }

    /// <summary>A client of a server that answers when the test completes the response.</summary>
    sealed class SlowClient : GRPCClientBase
    {
        public static Task<VLAPIResponse<bool>> Ask(Task<GetPlayerReply> answer)
        {
            // The arguments for a real call are ignored. The reply comes from the caller's task,
            // and each reply that gets through is converted to true.
            return Send<GetPlayerRequest, GetPlayerReply, bool>((_, _, _, _) => MakeCall(), new GetPlayerRequest(), _ => true);

            AsyncUnaryCall<GetPlayerReply> MakeCall() => new(
                answer,
                responseHeadersAsync: Task.FromResult(new Metadata()),
                getStatusFunc: () => Grpc.Core.Status.DefaultSuccess,
                getTrailersFunc: () => [],
                disposeAction: () => { });
        }
    }
}
