using System.Diagnostics;
using System.Globalization;
using Client;
using Engine;
using Protocol;
using Protocol.Rooms;
using Tarsel;
using Tarsel.Chat;
using Tarsel.GameHub;
using VelMora.Core;
using VelMora.Core.Models;

namespace Play;

/// <summary>What a player does at a <see cref="Computer"/>. Results are texts, because each computer loads the game's types anew.</summary>
static class Player
{
    /// <summary>Number of checks after which <see cref="RunUntil"/> fails. They are at least a hundredth of a second apart.</summary>
    const int kMostLooks = 3000;

    static readonly List<string> sPopups = [];
    static readonly List<string> sRequestAnswers = [];
    static VLErrorPopupDetails? sLastPopup;

    public static string StartGame(int port, int roomPort, string data, string content)
    {
        App.Start(new AppOptions(content, data, Headless: true, Seed: 1, Date: Noon.Machine.GetUtcNow().UtcDateTime));
        ServerAddress.Current = new ServerAddress("localhost", port, roomPort);
        VLSessionErrorListener.Init(popup =>
        {
            sPopups.Add(popup.ErrorCode.ToString());
            sLastPopup = popup;
        });
        return "";
    }

    public static string Quit()
    {
        App.Quit();
        return "";
    }

    /// <summary>
    /// Signs in the player of this computer, or registers a new one. Returns "back" or "new" with the player's id, or the reason why that failed.
    /// </summary>
    public static string SignIn(string name)
    {
        var start = Ask<VLAPIResponse<VLPlayerProfile>>(answer => VLSDKManager.Instance.Init(answer));
        if (!start.IsSuccess)
            return $"{start.Status}: {start.StatusMessage}";
        if (VLSDKManager.PlayerId != "")
            return $"back {VLSDKManager.PlayerId}";
        var registration = Ask<VLRegisterResponse>(answer => VLSDKManager.Instance.RegisterWithDevice(name, answer));
        if (!registration.IsSuccess)
            return $"{registration.ResponseStatus.Code}: {registration.errMsg}";
        // The next start signs in the player who is stored here.
        LocalStorage.Instance.SetString("profile", Json.Write(new Dictionary<string, object?> { ["id"] = VLSDKManager.PlayerId, ["name"] = name }));
        LocalStorage.Instance.Save();
        return $"new {VLSDKManager.PlayerId}";
    }

    /// <summary>Signs in and opens the home screen, without tutorials. Returns the player's id.</summary>
    public static string StartAtHome(string name)
    {
        SignIn(name);
        // This is stored on the computer, so it holds for every profile manager.
        new ProfileManager().IsFirstTimeTutorialShowed = true;
        CrateTutorial.IsSkipped = OfferPopupManager.IsSilent = true;
        GameManager.SetCustonLobbyOnboarding(isDone: true);
        Scenes.Load("Scene_Boot");
        WaitForHome();
        return VLSDKManager.PlayerId;
    }

    /// <summary>
    /// Creates data of many kinds for the player, and sets up a fresh account while calls for the old one are still running. Returns all data that is left of
    /// the old one.
    /// </summary>
    public static string StartFreshAccount(string friend)
    {
        string id = VLSDKManager.PlayerId;
        var leftovers = CreateData(friend);
        StartCalls();
        QZSocialAccountManager.Instance.SetupFreshAccount(callback: null);
        RunUntil(() => VLSDKManager.PlayerId != id);
        WaitForHome();
        Run(2);
        return string.Join('\n', leftovers.Find());
    }

    /// <summary>Creates data of many kinds for the player. Returns an object that can later search the game's memory for what is left of this data.</summary>
    static Leftovers CreateData(string friend)
    {
        const string words = "Quack from Kimberley", pet = "Sir Waddle", doublePoints = "BP-X";
        var game = GameManager.GetInstance();
        string id = VLSDKManager.PlayerId;
        RunUntil(() => ChatManager.Instance?.GetFriendChannel(friend) is not null);
        var chat = ChatManager.Instance!.GetFriendChannel(friend)!;
        ChatManager.Instance.SendChatMessage(chat, new(VLSDKManager.PlayerDisplayName, id, words, senderAvatar: null, deeplinkAction: null));
        RunUntil(() => chat.Messages.Count > 0);
        Ask<VLAPIResponse<VLPlayerGame>>(answer => game.PlayerPetManager!.SetCustomPetInfo("IP-001", new(pet), answer));
        var crate = game.CrateManager!.GetCachedCrateSlots().First(slot => slot.CanClaim);
        var opened = game.CrateManager.ClaimPlayerCrate(crate.ItemId, crate.SlotIndex);
        RunUntil(() =>
        {
            bool hasCrates = opened.IsCompleted && game.CrateManager.GetCrateSlotsInProgress().Any();
            return hasCrates && game.GameOfferManager!.HasOfferPack() && game.GetAppliedRewardMode(doublePoints) is not null;
        });
        game.SFS.HostGame(GameMode.HIDE_N_SEEK, GameMap.NONE, eventId: null);
        RunUntil(() => game.GetMyPlayerController() is not null);
        var referrals = (ReferralManager)game.referralManager!;
        referrals.GetReferralShareLink(new(ReferralType.FriendInvite, shareSource: default, (_, _) => { }));
        RunUntil(() => referrals.GetReferralCode() != "");
        string[] textsOfPlayer = [id, VLSDKManager.CurrentPlayer!.shortId, VLSDKManager.PlayerDisplayName, friend, words, pet, game.GameData.GetRoomCode(),
            referrals.GetReferralCode()];
        // Values and the ids of screens are left out, since another player may have the same ones.
        var belongings = PlayerObjects.All.Select(held => held.Value).OfType<object>()
            .Where(thing => !thing.GetType().IsValueType && thing is not PopUp.Id).ToList();
        return new Leftovers(belongings, textsOfPlayer);
    }

    /// <summary>Starts calls of many kinds for the player, without waiting for the responses.</summary>
    static void StartCalls()
    {
        var game = GameManager.GetInstance();
        // The delay keeps these calls running while the account changes.
        NetworkTrouble.DelayMilliseconds = 1500;
        var pollings = PlayerObjects.All.Select(held => held.Value).OfType<IPollRequestSubscriber>().ToList();
        foreach (var polling in pollings) polling.SendRequest().Forget();
        VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId);
        VLSDKManager.Instance.escrowManager.FetchEscrows(callback: null);
        game.FetchPlayerTasks().Forget();
        game.gameMatchHandler.SendGameStart();
        game.TrophyLeagueManager.Init().Forget();
        game.GameOfferManager!.RefreshOffers().Forget();
        game.CrateManager!.SyncCrateSlots();
        game.GetSpinner(force: true);
        // A call that has been sent keeps its delay, so this only affects later ones.
        NetworkTrouble.DelayMilliseconds = 0;
    }

    static void WaitForHome()
    {
        Run(0.5f);
        RunUntil(() => UIManager.Instance is { IsLoading: false } screens && screens.IsOpen(ScreenId.HomeScreenId));
        Run(2);
    }

    public static string Rename(string name)
    {
        var change = Ask<VLAPIResponse<VLPlayerProfile>>(answer => VLSDKManager.Instance.UpdatePlayer(name,
            VLSDKManager.CurrentPlayer!.userName, Gender.Male, answer));
        return change.IsSuccess ? change.Response!.displayName : $"{change.Status}: {change.StatusMessage}";
    }

    /// <summary>Links the player to an external account, with which the player can sign in on any computer.</summary>
    public static string LinkAccount(string account, string proof)
    {
        var response = Ask<VLRegisterResponse>(answer =>
            VLSDKManager.Instance.LinkProfileType(VLProfileType.FACEBOOK, VLSDKManager.PlayerId, account, proof, answer, userName: "", displayName: ""));
        return response.ResponseStatus.Code.ToString();
    }

    /// <summary>Signs in with an external account. Returns the id of its player, or the reason why that failed.</summary>
    public static string ComeInWithAccount(string account, string proof)
    {
        var result = "";
        // A second answer would be a fault, so it isn't ignored but added.
        VLSDKManager.Instance.RestorePlayer(account, VLProfileType.FACEBOOK,
            (success, message, player) => result += success ? player!.playerId : message, proof);
        RunUntil(() => result != "");
        return result;
    }

    public static string Block(string playerId)
    {
        var player = new VLPlayerProfile { playerId = playerId };
        bool isBlocked = Ask<bool>(answer => VLSDKManager.Instance.BlockUser(VLConstants.ClientGameId, player, (success, _, _) => answer(success)));
        return isBlocked.ToString();
    }

    public static string HasBlocked(string playerId)
    {
        RunUntil(() => VLSDKManager.Instance.BlockedList is not null);
        return VLSDKManager.Instance.IsUserBlocked(playerId).ToString();
    }

    /// <summary>Runs the game for some minutes and until all calls are answered. Returns the errors that popups have shown meanwhile.</summary>
    public static string IdleForMinutes(int minutes)
    {
        sPopups.Clear();
        for (var i = 0; i < minutes * 60; i++)
            App.Advance(1);
        do Run(0.5f);
        while (PendingCalls.Count > 0);
        return string.Join(' ', sPopups);
    }

    /// <summary>Answers the last popup, and waits until the player has a valid session again.</summary>
    public static string AnswerPopup(bool yes)
    {
        sLastPopup!.PopupBtnClickCallback!(yes);
        RunUntil(() => VLSDKManager.IsSessionValid);
        return VLSDKManager.IsSessionValid.ToString();
    }

    /// <summary>Sends a friend request. <see cref="LookAtFriend"/> later tells how it was answered.</summary>
    public static string AskForFriendship(string playerId)
    {
        var status = "";
        VLRequestManager.Instance.OnRequestResponseReceived += (_, didAccept) => sRequestAnswers.Add(didAccept ? "accepted" : "declined");
        VLSDKManager.Instance.SendRequest(VLRequestType.FRIEND,
            new VLPlayerProfile { playerId = playerId }, jsonData: "", response => status = response.Status.ToString());
        RunUntil(() => status != "");
        return status;
    }

    /// <summary>Fetches the friend requests and answers the first one.</summary>
    public static string AnswerFriendship(bool yes)
    {
        FetchFriends();
        if (VLRequestManager.Instance.ReceivedFriendRequests.FirstOrDefault() is not { } request)
            return "nobody asked";
        var response = Ask<VLAPIResponse<bool>>(answer =>
        {
            string signature = request.data.signature;
            if (yes) VLSDKManager.Instance.AcceptRequest(VLConstants.ClientGameId, signature, request.Type, VLSDKManager.PlayerId, answer);
            else VLSDKManager.Instance.RejectRequest(VLConstants.ClientGameId, signature, request.Type, VLSDKManager.PlayerId, answer);
        });
        return response.Status.ToString();
    }

    /// <summary>Returns whether the player is a friend, and how the request was answered.</summary>
    public static string LookAtFriend(string playerId)
    {
        FetchFriends();
        bool isFriend = VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, playerId);
        return string.Join(' ', [isFriend ? "friend" : "stranger", .. sRequestAnswers]);
    }

    /// <summary>Fetches the player's friends and friend requests.</summary>
    static void FetchFriends()
    {
        Ask<VLAPIResponse<GetFriendResponse>>(UpdateFriends);
        Ask<VLAPIResponse<Dictionary<string, VLRequest>>>(answer =>
            VLRequestManager.Instance.GetFriendRequests(VLSDKManager.PlayerId, VLConstants.ClientGameId, answer));

        static void UpdateFriends(Action<VLAPIResponse<GetFriendResponse>> answer)
        {
            VLSDKManager.Instance.GetAllMyFriends(VLConstants.ClientGameId, response =>
            {
                if (response.IsSuccess)
                    VLFriendManager.Instance.UpdateFriends(VLConstants.ClientGameId, response.Response.friends);
                answer(response);
            }, forceRefresh: true);
        }
    }

    /// <summary>Claims the first open daily gift. Returns the result, the item, and the gold that the wallet had gained by the time of the answer.</summary>
    public static string ClaimDailyGift()
    {
        const string daily = "daily";
        var before = VLSDKManager.CurrentPlayerGame!.GetWalletValue("gold");
        var days = Ask<VLAPIResponse<List<VLCalendarRewardStatus>>>(answer =>
            VLCalendarManager.Instance.GetCalendarRewardStatus(VLConstants.ClientGameId, VLSDKManager.PlayerId, daily, answer));
        if (days.Response?.Find(day => day.IsAvailable) is not { } today)
            return "nothing today";
        var gained = 0;
        var claim = Ask<ClaimResponse>(Claim);
        return $"{claim.Status.Code}: {claim.Rewards![0].ItemId} {gained}";

        void Claim(Action<ClaimResponse> answer)
        {
            VLCalendarManager.Instance.ClaimCalendarReward(VLConstants.ClientGameId, VLSDKManager.PlayerId, daily, today.Token, response =>
            {
                gained = VLSDKManager.CurrentPlayerGame!.GetWalletValue("gold") - before;
                answer(response);
            });
        }
    }

    /// <summary>Enters a creator code and returns the one that the player's record contains then.</summary>
    public static string SupportCreator(string code)
    {
        Ask<VLAPIResponse<VLPlayerGame>>(answer => VLSDKManager.Instance.CreatorCodeService.UpdateCreatorCode(code, answer));
        return VLSDKManager.CurrentPlayerGame!.CreatorCode ?? "";
    }

    /// <summary>
    /// Returns whether a ranking of the pass is open, the positions of the first three players of the global ranking, and whether the first has more points
    /// than the third.
    /// </summary>
    public static string LookAtRanking()
    {
        var open = Ask<VLAPIResponse<List<VLTournamentEntry>>>(VLSDKManager.Instance.GetAvailableTournaments).Response!;
        var board = GameSettingsManager.ConfigDetails.GlobalLeaderBoardAllId;
        var rows = Ask<VLAPIResponse<List<VLLeaderboardEntry>>>(answer =>
            VLSDKManager.Instance.FetchLeaderboard(board, pageNum: 1, numRecords: 3, answer)).Response!;
        bool hasPass = open.Exists(entry => entry is { type: Api.TournamentType.Battlepass, HasStarted: true, HasEnded: false });
        string positions = string.Join(' ', rows.Select(row => row.Position));
        bool isFirstAhead = rows[0].Score > rows[2].Score;
        return $"pass {(hasPass ? "open" : "closed")}, ranks {positions}, first {(isFirstAhead ? "ahead" : "not ahead")}";
    }

    /// <summary>
    /// Signs in to the games account and reports two scores to the global ranking. Returns the id of the account, and for each score whether it was accepted.
    /// </summary>
    public static string ReportScores(long modest, long boastful)
    {
        Ask<VLRegisterResponse>(answer =>
            VLSDKManager.Instance.LinkProfileType(VLProfileType.GOOGLEPLAYER, VLSDKManager.PlayerId, "key", "proof", answer, userName: "", displayName: ""));
        var hub = new GooglePlayGameHub(callback: null, refreshTime: 0);
        hub.Authenticate();
        var board = GameSettingsManager.ConfigDetails.GlobalLeaderBoardAllId;
        string? user = hub.GetLocalUser()?.id;
        string modestResult = Report(modest);
        string boastfulResult = Report(boastful);
        return $"{user}: {modestResult}, {boastfulResult}";

        string Report(long score) => Ask<bool>(answer => GamesPlatform.Instance.ReportScore(score, board, answer)) ? "accepted" : "refused";
    }

    /// <summary>
    /// Fetches a player's record, while two listeners wait for the local player's own one. The first listener throws. Returns the id in the fetched record, and
    /// the id in the record that the second listener got.
    /// </summary>
    public static string LookAtRecord(string playerId)
    {
        var owner = "nobody";
        GameActionManager.SDKActions.OnPlayerGameFetched = _ => throw new InvalidOperationException("A listener fails");
        GameActionManager.SDKActions.OnPlayerGameFetched += own => owner = own.playerId;
        var record = Ask<VLAPIResponse<VLPlayerGame>>(answer => VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, playerId, answer));
        return $"{record.Response!.playerId} {owner}";
    }

    public static string CountCatalogue() => GameElementManager.GetInstance().GameElements.Count.ToString(CultureInfo.InvariantCulture);

    /// <summary>Makes many calls over a bad connection. Returns "each once" if each was answered exactly once and more than half were successful.</summary>
    public static string CallOften(int times, int delayMilliseconds, int lossPercent)
    {
        NetworkTrouble.DelayMilliseconds = delayMilliseconds;
        NetworkTrouble.LossPercent = lossPercent;
        var answers = new int[times];
        var good = 0;
        for (var i = 0; i < times; i++)
        {
            int call = i;
            VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId, response =>
            {
                answers[call]++;
                if (response.IsSuccess) good++;
            });
            Run(0.02f);
        }
        RunUntil(() => answers.All(count => count > 0));
        Run(0.5f);
        NetworkTrouble.DelayMilliseconds = 0;
        NetworkTrouble.LossPercent = 0;
        bool isEachAnsweredOnce = answers.All(count => count == 1);
        if (isEachAnsweredOnce && good > times / 2) return "each once";
        return $"{string.Join(' ', answers)}, {good} good";
    }

    /// <summary>
    /// Buys a pack of gold while all responses get lost, repeats that purchase, and then buys another pack. Returns the results, and what is in the wallet
    /// after the last two.
    /// </summary>
    public static string BuyGoldThrice()
    {
        var pack = Store.GetInstance().StoreItems.First(item => item.ItemType == GameElementCurrencyType.Gold);
        NetworkTrouble.ReplyLossPercent = 100;
        var lost = Buy();
        NetworkTrouble.ReplyLossPercent = 0;
        // Updates the wallet, since the server has already charged the first purchase.
        Ask<VLAPIResponse<VLPlayerGame>>(answer => VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId, answer));
        var second = Buy();
        string afterSecond = Wallet();
        var third = Buy();
        string afterThird = Wallet();
        return $"{lost}, {second} {afterSecond}, {third} {afterThird}";

        static string Wallet() => $"{PurchaseManager.Instance.GetWalletDetails("gold")} {PurchaseManager.Instance.GetWalletDetails("gem")}";

        PurchaseStatus Buy()
        {
            var response = Ask<PurchaseResponse>(answer => PurchaseManager.Instance.Purchase(
                new PurchaseRequestArgs { item = pack, currencyTypeUsed = GameElementCurrencyType.Gem, callback = answer }));
            return response.PurchaseStatus;
        }
    }

    /// <summary>
    /// Claims the gold for a video ad while all answers get lost, then once more. Returns both results and the gold that the wallet has gained.
    /// </summary>
    public static string ClaimAdRewardTwice()
    {
        int before = PurchaseManager.Instance.GetWalletDetails("gold");
        var videoAd = Ask<VLAPIResponse<Api.EscrowEntry>>(answer => VLSDKManager.Instance.RegisterWatchAdRequest("home", answer)).Response!;
        NetworkTrouble.ReplyLossPercent = 100;
        bool isFirstAccepted = Claim();
        NetworkTrouble.ReplyLossPercent = 0;
        bool isSecondAccepted = Claim();
        int gained = PurchaseManager.Instance.GetWalletDetails("gold") - before;
        return $"{isFirstAccepted} {isSecondAccepted} {gained}";

        bool Claim() => Ask<VLAPIResponse<List<Api.Reward>>>(answer => VLSDKManager.Instance.ClaimEscrow(videoAd.EscrowId, answer)).IsSuccess;
    }

    /// <summary>Claims the reward of a level. Returns whether the player owns it then.</summary>
    public static string ClaimGift(string item)
    {
        bool isOwned = Ask<bool>(answer => LevelManager.Instance.ClaimLevelReward(new GameElement { Id = item }, answer));
        return isOwned ? "owned" : "not owned";
    }

    /// <summary>Makes a call and runs the game until it is answered, and a little longer, because a second answer would be a fault.</summary>
    static T Ask<T>(Action<Action<T>> call)
    {
        var answers = new List<T>();
        call(answers.Add);
        RunUntil(() => answers.Count > 0);
        Run(0.1f);
        return answers.Count == 1 ? answers[0] : throw new InvalidOperationException($"{answers.Count} answers to one call");
    }

    static void RunUntil(Func<bool> isDone)
    {
        for (int look = 0; !isDone(); look++)
        {
            if (look == kMostLooks)
                throw new TimeoutException("No answer");
            Run(0.01f);
        }
    }

    static void Run(float realSeconds)
    {
        var watch = Stopwatch.StartNew();
        while (watch.Elapsed.TotalSeconds < realSeconds)
        {
            App.Advance(0.005f);
            Thread.Sleep(5);
        }
    }
}
