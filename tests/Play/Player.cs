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

/// <summary>What a player does at his <see cref="Computer"/>. Answers are texts, since the game's types are others on each.</summary>
static class Player
{
    /// <summary>Looks for an answer, each after a hundredth of a second or, on a busy machine, more.</summary>
    const int kMostLooks = 3000;

    static readonly List<string> sPopups = [];
    static readonly List<string> sNews = [];
    static VLErrorPopupDetails? sLastPopup;

    public static string StartGame(int port, int roomPort, string data, string content)
    {
        App.Start(new AppOptions(content, data, Headless: true, Seed: 1));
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

    /// <summary>The start of the game, as the loading screen does it: known players are signed in, others registered.</summary>
    public static string ComeIn(string name)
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

    /// <summary>The whole game, from the boot picture to the home screen of a player who knows it.</summary>
    public static string ComeHome(string name)
    {
        ComeIn(name);
        new ProfileManager().IsFirstTimeTutorialShowed = true;
        CrateTutorial.IsSkipped = OfferPopupManager.IsSilent = true;
        GameManager.SetCustonLobbyOnboarding(true);
        Scenes.Load("Scene_Boot");
        WaitForHome();
        return VLSDKManager.PlayerId;
    }

    /// <summary>
    /// Somebody else begins on this computer while the first player talks to his friend, has opened a crate and named a pet, is boosted, could
    /// buy an offer, waits in his room and has questions under way. Tells what is left of him.
    /// </summary>
    public static string MakeWay(string friend)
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
        string[] his = [id, VLSDKManager.CurrentPlayer!.shortId, VLSDKManager.PlayerDisplayName, friend, words, pet, game.GameData.GetRoomCode(),
            referrals.GetReferralCode()];
        var things = Belongings.Held.Select(held => held.Thing).OfType<object>().Where(thing => !thing.GetType().IsValueType && thing is not PopUp.Id).ToList();
        var leftovers = new Leftovers(things, his);

        NetworkTrouble.DelayMilliseconds = 1500;
        foreach (var polling in Belongings.Held.Select(held => held.Thing).OfType<IPollRequestSubscriber>().ToList()) polling.SendRequest().Forget();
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

    /// <summary>Ties the player to an account elsewhere, with which he can come in on any computer.</summary>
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

    /// <summary>Minutes at the computer, until all that was asked is answered; tells which popups came up.</summary>
    public static string Idle(int minutes)
    {
        sPopups.Clear();
        for (var i = 0; i < minutes * 60; i++)
            App.Advance(1);
        do Run(0.5f);
        while (CallsUnderWay.Count > 0);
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
        var heard = "";
        VLRequestManager.Instance.OnRequestResponseReceived += (_, didAccept) => sNews.Add(didAccept ? "accepted" : "declined");
        VLSDKManager.Instance.SendRequest(VLRequestType.FRIEND,
            new VLPlayerProfile { playerId = playerId }, "", response => heard = response.Status.ToString());
        Run(() => heard != "");
        return heard;
    }

    /// <summary>Looks who asked, and answers the first.</summary>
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

    /// <summary>Is this player a friend, and what became of the request to him?</summary>
    public static string LookAtFriend(string playerId)
    {
        FetchFriends();
        return string.Join(' ', [VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, playerId) ? "friend" : "stranger", .. sNews]);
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

    /// <summary>Tells the first open present, and how much gold more there was in the purse the moment the player heard of it.</summary>
    public static string TakeDailyPresent()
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

    /// <summary>The code that the record holds afterwards.</summary>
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

    /// <summary>Signs in to the games account and reports scores to the ranking of all; tells which of them stand.</summary>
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

    /// <summary>Tells whose record came, and whose the listeners took for the player's own; the first of them fails.</summary>
    public static string LookAtRecord(string playerId)
    {
        var heard = "nobody";
        GameActionManager.SDKActions.OnPlayerGameFetched = _ => throw new InvalidOperationException("A listener fails");
        GameActionManager.SDKActions.OnPlayerGameFetched += own => heard = own.playerId;
        var record = Ask<VLAPIResponse<VLPlayerGame>>(answer => VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, playerId, answer));
        return $"{record.Response!.playerId} {heard}";
    }

    public static string CountCatalogue() => GameElementManager.GetInstance().GameElements.Count.ToString(CultureInfo.InvariantCulture);

    /// <summary>Plays over a bad line: how many of the calls were answered at all, and how many well.</summary>
    public static string CallOften(int times, int delay, int loss)
    {
        (NetworkTrouble.DelayMilliseconds, NetworkTrouble.LossPercent) = (delay, loss);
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
        (NetworkTrouble.DelayMilliseconds, NetworkTrouble.LossPercent) = (0, 0);
        return answers.All(count => count == 1) && good > times / 2 ? "each once" : $"{string.Join(' ', answers)}, {good} good";
    }

    /// <summary>Buys a pack of gold over a line that loses all answers, then twice over a good one; tells each outcome and the purse after it.</summary>
    public static string BuyGoldThrice()
    {
        var pack = Store.GetInstance().StoreItems.First(item => item.ItemType == GameElementCurrencyType.Gold);
        NetworkTrouble.ReplyLossPercent = 100;
        var lost = Buy();
        NetworkTrouble.ReplyLossPercent = 0;
        Ask<VLAPIResponse<VLPlayerGame>>(answer => VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId, answer));
        return $"{lost}, {Buy()} {Purse()}, {Buy()} {Purse()}";

        static string Purse() => $"{PurchaseManager.Instance.GetWalletDetails("gold")} {PurchaseManager.Instance.GetWalletDetails("gem")}";

        PurchaseStatus Buy() => Ask<PurchaseResponse>(answer =>
            PurchaseManager.Instance.Purchase(
                new PurchaseRequestArgs { item = pack, currencyTypeUsed = GameElementCurrencyType.Gem, callback = answer })).PurchaseStatus;
    }

    /// <summary>Claims the gold of a clip over a line that loses all answers, then over a good one; tells both outcomes and what came into the purse.</summary>
    public static string ClaimClipTwice()
    {
        int before = PurchaseManager.Instance.GetWalletDetails("gold");
        var clip = Ask<VLAPIResponse<Api.EscrowEntry>>(answer => VLSDKManager.Instance.RegisterWatchAdRequest("home", answer)).Response!;
        NetworkTrouble.ReplyLossPercent = 100;
        bool isHeard = Claim();
        NetworkTrouble.ReplyLossPercent = 0;
        return $"{isHeard} {Claim()} {PurchaseManager.Instance.GetWalletDetails("gold") - before}";

        bool Claim() => Ask<VLAPIResponse<List<Api.Reward>>>(answer => VLSDKManager.Instance.ClaimEscrow(clip.EscrowId, answer)).IsSuccess;
    }

    /// <summary>Claims a gift of the levels, and tells whether the player has it then.</summary>
    public static string ClaimGift(string item) =>
        Ask<bool>(answer => LevelManager.Instance.ClaimLevelReward(new GameElement { Id = item }, answer)) ? "his" : "not his";

    /// <summary>Runs the game until the answer is there, and a little longer: a second answer is a fault.</summary>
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
