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

/// <summary>What a player does at a <see cref="Computer"/>. Results are texts, because each computer has the game's types of its own.</summary>
static class Player
{
    /// <summary>Number of checks for an answer, at least a hundredth of a second apart.</summary>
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

    /// <summary>Signs the player in as the loading screen does. Known players are signed in, others registered.</summary>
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
        LocalStorage.Instance.SetString("profile", Json.Write(new Dictionary<string, object?> { ["id"] = VLSDKManager.PlayerId, ["name"] = name }));
        LocalStorage.Instance.Save();
        return $"new {VLSDKManager.PlayerId}";
    }

    /// <summary>Starts the whole game, from the boot screen to the home screen of an experienced player.</summary>
    public static string StartAtHome(string name)
    {
        SignIn(name);
        new ProfileManager().IsFirstTimeTutorialShowed = true;
        CrateTutorial.IsSkipped = OfferPopupManager.IsSilent = true;
        GameManager.SetCustonLobbyOnboarding(true);
        Scenes.Load("Scene_Boot");
        WaitForHome();
        return VLSDKManager.PlayerId;
    }

    /// <summary>
    /// Lets another player begin on this computer. The first one has a chat with a friend, an opened crate, a named pet, a booster, an offer, a room and
    /// running calls. Returns all data that is left of the first player.
    /// </summary>
    public static string StartFreshAccount(string friend)
    {
        const string words = "Quack from Kimberley", pet = "Sir Waddle";
        var game = GameManager.GetInstance();
        string id = VLSDKManager.PlayerId;
        Run(() => ChatManager.Instance?.GetFriendChannel(friend) is not null);
        var chat = ChatManager.Instance!.GetFriendChannel(friend)!;
        ChatManager.Instance.SendChatMessage(chat, new(VLSDKManager.PlayerDisplayName, id, words, null, null));
        Run(() => chat.Messages.Count > 0);
        Ask<VLAPIResponse<VLPlayerGame>>(answer => game.PlayerPetManager!.SetCustomPetInfo("IP-001", new(pet), answer));
        var crate = game.CrateManager!.GetCachedCrateSlots().First(slot => slot.CanClaim);
        var opened = game.CrateManager.ClaimPlayerCrate(crate.ItemId, crate.SlotIndex);
        Run(() => opened.IsCompleted && game.CrateManager.GetCrateSlotsInProgress().Any() && game.GameOfferManager!.HasOfferPack()
            && game.GetAppliedRewardMode("BP-X") is not null);
        game.SFS.HostGame(GameMode.HIDE_N_SEEK, GameMap.NONE, null);
        Run(() => game.GetMyPlayerController() is not null);
        var referrals = (ReferralManager)game.referralManager!;
        referrals.GetReferralShareLink(new(ReferralType.FriendInvite, default, (_, _) => { }));
        Run(() => referrals.GetReferralCode() != "");
        string[] names = [id, VLSDKManager.CurrentPlayer!.shortId, VLSDKManager.PlayerDisplayName, friend, words, pet, game.GameData.GetRoomCode(),
            referrals.GetReferralCode()];
        var things = PlayerObjects.All.Select(held => held.Value).OfType<object>()
            .Where(thing => !thing.GetType().IsValueType && thing is not PopUp.Id).ToList();
        var leftovers = new Leftovers(things, names);

        NetworkTrouble.DelayMilliseconds = 1500;
        foreach (var polling in PlayerObjects.All.Select(held => held.Value).OfType<IPollRequestSubscriber>().ToList()) polling.SendRequest().Forget();
        VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, id);
        VLSDKManager.Instance.escrowManager.FetchEscrows(null);
        game.FetchPlayerTasks().Forget();
        game.gameMatchHandler.SendGameStart();
        game.TrophyLeagueManager.Init().Forget();
        game.GameOfferManager!.RefreshOffers().Forget();
        game.CrateManager!.SyncCrateSlots();
        game.GetSpinner(force: true);
        NetworkTrouble.DelayMilliseconds = 0;
        QZSocialAccountManager.Instance.SetupFreshAccount(null);
        Run(() => VLSDKManager.PlayerId != id);
        WaitForHome();
        Run(2);
        return string.Join('\n', leftovers.Find());
    }

    static void WaitForHome()
    {
        Run(0.5f);
        Run(() => UIManager.Instance is { IsLoading: false } screens && screens.IsOpen(ScreenId.HomeScreenId));
        Run(2);
    }

    public static string Rename(string name)
    {
        var change = Ask<VLAPIResponse<VLPlayerProfile>>(answer => VLSDKManager.Instance.UpdatePlayer(name,
            VLSDKManager.CurrentPlayer!.userName, Gender.Male, answer));
        return change.IsSuccess ? change.Response!.displayName : $"{change.Status}: {change.StatusMessage}";
    }

    /// <summary>Links the player to an external account, with which the player can sign in on any computer.</summary>
    public static string LinkAccount(string account, string proof) =>
        Ask<VLRegisterResponse>(answer => VLSDKManager.Instance.LinkProfileType(VLProfileType.FACEBOOK,
            VLSDKManager.PlayerId, account, proof, answer, "", "")).ResponseStatus.Code.ToString();

    public static string ComeInWithAccount(string account, string proof)
    {
        var result = "";
        VLSDKManager.Instance.RestorePlayer(account, VLProfileType.FACEBOOK,
            (success, message, player) => result += success ? player!.playerId : message, proof);
        Run(() => result != "");
        return result;
    }

    public static string Block(string playerId) => Ask<bool>(answer => VLSDKManager.Instance.BlockUser(
        VLConstants.ClientGameId, new VLPlayerProfile { playerId = playerId }, (success, _, _) => answer(success))).ToString();

    public static string HasBlocked(string playerId)
    {
        Run(() => VLSDKManager.Instance.BlockedList is not null);
        return VLSDKManager.Instance.IsUserBlocked(playerId).ToString();
    }

    /// <summary>Runs the game for some minutes and until all calls are answered. Returns the errors that popups have shown.</summary>
    public static string Idle(int minutes)
    {
        sPopups.Clear();
        for (var i = 0; i < minutes * 60; i++)
            App.Advance(1);
        do Run(0.5f);
        while (PendingCalls.Count > 0);
        return string.Join(' ', sPopups);
    }

    public static string AnswerPopup(bool yes)
    {
        var isDone = false;
        sLastPopup!.PopupBtnClickCallback!(yes);
        Run(() => isDone = VLSDKManager.IsSessionValid);
        return isDone.ToString();
    }

    public static string AskForFriendship(string playerId)
    {
        var status = "";
        VLRequestManager.Instance.OnRequestResponseReceived += (_, didAccept) => sRequestAnswers.Add(didAccept ? "accepted" : "declined");
        VLSDKManager.Instance.SendRequest(VLRequestType.FRIEND,
            new VLPlayerProfile { playerId = playerId }, "", response => status = response.Status.ToString());
        Run(() => status != "");
        return status;
    }

    /// <summary>Fetches the friend requests and answers the first one.</summary>
    public static string AnswerFriendship(bool yes)
    {
        FetchFriends();
        if (VLRequestManager.Instance.ReceivedFriendRequests.FirstOrDefault() is not { } request)
            return "nobody asked";
        Action<string, string, VLRequestType, string, Action<VLAPIResponse<bool>>?> answer = yes
            ? VLSDKManager.Instance.AcceptRequest
            : VLSDKManager.Instance.RejectRequest;
        return Ask<VLAPIResponse<bool>>(callback => answer(VLConstants.ClientGameId,
            request.data.signature, request.Type, VLSDKManager.PlayerId, callback)).Status.ToString();
    }

    /// <summary>Returns whether the player is a friend, and how the request was answered.</summary>
    public static string LookAtFriend(string playerId)
    {
        FetchFriends();
        return string.Join(' ', [VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, playerId) ? "friend" : "stranger", .. sRequestAnswers]);
    }

    static void FetchFriends()
    {
        Ask<VLAPIResponse<GetFriendResponse>>(callback => VLSDKManager.Instance.GetAllMyFriends(VLConstants.ClientGameId, response =>
        {
            if (response.IsSuccess)
                VLFriendManager.Instance.UpdateFriends(VLConstants.ClientGameId, response.Response.friends);
            callback(response);
        }, forceRefresh: true));
        Ask<VLAPIResponse<Dictionary<string, VLRequest>>>(callback => VLRequestManager.Instance.GetFriendRequests(VLSDKManager.PlayerId,
            VLConstants.ClientGameId, callback));
    }

    /// <summary>Claims the first open daily gift. Returns it, with the gold that the wallet had gained by the time of the answer.</summary>
    public static string ClaimDailyGift()
    {
        const string daily = "daily";
        var gold = VLSDKManager.CurrentPlayerGame!.GetWalletValue("gold");
        var days = Ask<VLAPIResponse<List<VLCalendarRewardStatus>>>(answer => VLCalendarManager.Instance.GetCalendarRewardStatus(VLConstants.ClientGameId,
            VLSDKManager.PlayerId, daily, answer));
        if (days.Response?.Find(day => day.IsAvailable) is not { } today)
            return "nothing today";
        var more = 0;
        var claim = Ask<ClaimResponse>(answer => VLCalendarManager.Instance.ClaimCalendarReward(VLConstants.ClientGameId,
            VLSDKManager.PlayerId, daily, today.Token, response =>
        {
            more = VLSDKManager.CurrentPlayerGame!.GetWalletValue("gold") - gold;
            answer(response);
        }));
        return $"{claim.Status.Code}: {claim.Rewards![0].ItemId} {more}";
    }

    /// <summary>Enters a creator code and returns the one that the player's record contains then.</summary>
    public static string SupportCreator(string code)
    {
        Ask<VLAPIResponse<VLPlayerGame>>(answer => VLSDKManager.Instance.CreatorCodeService.UpdateCreatorCode(code, answer));
        return VLSDKManager.CurrentPlayerGame!.CreatorCode ?? "";
    }

    public static string LookAtRanking()
    {
        var open = Ask<VLAPIResponse<List<VLTournamentEntry>>>(VLSDKManager.Instance.GetAvailableTournaments).Response!;
        var board = GameSettingsManager.ConfigDetails.GlobalLeaderBoardAllId;
        var rows = Ask<VLAPIResponse<List<VLLeaderboardEntry>>>(answer => VLSDKManager.Instance.FetchLeaderboard(board, 1, 3, answer)).Response!;
        bool hasPass = open.Exists(entry => entry is { type: Api.TournamentType.Battlepass, HasStarted: true, HasEnded: false });
        return $"{hasPass} {string.Join(' ', rows.Select(row => row.Position))} {rows[0].Score > rows[2].Score}";
    }

    /// <summary>Signs in to the games account and reports two scores to the global ranking. Returns which of them were accepted.</summary>
    public static string ReportScores(long modest, long boastful)
    {
        Ask<VLRegisterResponse>(answer =>
            VLSDKManager.Instance.LinkProfileType(VLProfileType.GOOGLEPLAYER, VLSDKManager.PlayerId, "key", "proof", answer, "", ""));
        var hub = new GooglePlayGameHub(null, 0);
        hub.Authenticate();
        var board = GameSettingsManager.ConfigDetails.GlobalLeaderBoardAllId;
        return $"{hub.GetLocalUser()?.id} {Report(modest)} {Report(boastful)}";

        bool Report(long score) => Ask<bool>(answer => GamesPlatform.Instance.ReportScore(score, board, answer));
    }

    /// <summary>Fetches a record. Returns whose it is, and whose record the listeners got as the player's own. The first listener throws.</summary>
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
    public static string CallOften(int times, int delay, int loss)
    {
        NetworkTrouble.DelayMilliseconds = delay;
        NetworkTrouble.LossPercent = loss;
        var answers = new int[times];
        var good = 0;
        for (var i = 0; i < times; i++)
        {
            var mine = i;
            VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId, response =>
            {
                answers[mine]++;
                good += response.IsSuccess ? 1 : 0;
            });
            Run(0.02f);
        }
        Run(() => answers.All(count => count > 0));
        Run(0.5f);
        NetworkTrouble.DelayMilliseconds = 0;
        NetworkTrouble.LossPercent = 0;
        return answers.All(count => count == 1) && good > times / 2 ? "each once" : $"{string.Join(' ', answers)}, {good} good";
    }

    /// <summary>Buys a pack of gold while all answers get lost, then twice more. Returns the results, and what is in the wallet after the last two.</summary>
    public static string BuyGoldThrice()
    {
        var pack = Store.GetInstance().StoreItems.First(item => item.ItemType == GameElementCurrencyType.Gold);
        NetworkTrouble.ReplyLossPercent = 100;
        var lost = Buy();
        NetworkTrouble.ReplyLossPercent = 0;
        Ask<VLAPIResponse<VLPlayerGame>>(answer => VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId, answer));
        return $"{lost}, {Buy()} {Wallet()}, {Buy()} {Wallet()}";

        static string Wallet() => $"{PurchaseManager.Instance.GetWalletDetails("gold")} {PurchaseManager.Instance.GetWalletDetails("gem")}";

        PurchaseStatus Buy() => Ask<PurchaseResponse>(answer =>
            PurchaseManager.Instance.Purchase(
                new PurchaseRequestArgs { item = pack, currencyTypeUsed = GameElementCurrencyType.Gem, callback = answer })).PurchaseStatus;
    }

    /// <summary>
    /// Claims the gold for a video ad while all answers get lost, then once more. Returns both results and the gold that the wallet has gained.
    /// </summary>
    public static string ClaimAdRewardTwice()
    {
        int before = PurchaseManager.Instance.GetWalletDetails("gold");
        var clip = Ask<VLAPIResponse<Api.EscrowEntry>>(answer => VLSDKManager.Instance.RegisterWatchAdRequest("home", answer)).Response!;
        NetworkTrouble.ReplyLossPercent = 100;
        bool isHeard = Claim();
        NetworkTrouble.ReplyLossPercent = 0;
        return $"{isHeard} {Claim()} {PurchaseManager.Instance.GetWalletDetails("gold") - before}";

        bool Claim() => Ask<VLAPIResponse<List<Api.Reward>>>(answer => VLSDKManager.Instance.ClaimEscrow(clip.EscrowId, answer)).IsSuccess;
    }

    /// <summary>Claims the reward of a level and returns whether the player owns it then.</summary>
    public static string ClaimGift(string item) =>
        Ask<bool>(answer => LevelManager.Instance.ClaimLevelReward(new GameElement { Id = item }, answer)) ? "his" : "not his";

    /// <summary>Makes a call and runs the game until it is answered, and a little longer, because a second answer would be a fault.</summary>
    static T Ask<T>(Action<Action<T>> call)
    {
        var answers = new List<T>();
        call(answers.Add);
        Run(() => answers.Count > 0);
        Run(0.1f);
        return answers.Count == 1 ? answers[0] : throw new InvalidOperationException($"{answers.Count} answers to one call");
    }

    static void Run(Func<bool> isDone)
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
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < realSeconds;)
        {
            App.Advance(0.005f);
            Thread.Sleep(5);
        }
    }
}
