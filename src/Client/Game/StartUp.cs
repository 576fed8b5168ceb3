using QZ.VoiceChat;
using Tarsel.Analytics;
using Tarsel.Chat;

namespace Client;

/// <summary>Signs the player in when the game starts, and sets up everything that depends on the account.</summary>
public static class StartUp
{
    const float kSyncProgress = 0.2f, kSignInProgress = 0.7f, kDoneProgress = 0.9f;

    static GameAnalyticsEventTracker Tracker => GameAnalyticsEventTracker.Instance;

    extension(GameManager game)
    {
        internal void SignIn(Action<VLAPIResponse<VLPlayerProfile>>? onInitComplete, Action<float>? onInitProgress) =>
            VLSDKManager.Instance.Init(response => game.OnInitCallback(onInitComplete, response), progress => OnInitProgressCallback(progress, onInitProgress));

        public void RegisterPlayer(Action<VLRegisterResponse>? callback) =>
            VLSDKManager.Instance.RegisterWithDevice(GameSettingsManager.RandomNickName, callback);

        public void UpdateMyUser(VLPlayerProfile profile, string? token) => game.ProfileManager.UpdateFromOstraEngineProfile(
            profile.playerId, profile.shortId, profile.displayName, profile.userName, token ?? "", VLSDKManager.Instance.SDK.IsTester);

        /// <summary>Takes over the player's profile. A player without a hero gets the default one.</summary>
        public void SetProfileDetails(VLPlayerProfile profile, string? token)
        {
            game.UpdateMyUser(profile, token);
            if (game.HeroManager?.CurrentHeroInventory?.GetEquippedHeroId() is null or "")
                game.EquipDefaultHero(_ => game.SetProfileInfo(VLSDKManager.CurrentPlayerGame));
        }

        /// <summary>Called when the player has changed to another account.</summary>
        public void SetupNewPlayer(VLPlayerProfile profile) => game.UpdateMyUser(profile, VLSessionManager.GetInstance().GetSessionToken());

        public void SetProfileInfo(VLPlayerGame? playerGame)
        {
            game.GameData.ProfileStats = new ProfileStats(playerGame);
            game.SetCurrentHeroInProfile(playerGame);
        }

        /// <summary>Takes over the equipped hero and the items from the player's record. If the room server is connected, also sends it the hero.</summary>
        public void SetCurrentHeroInProfile(VLPlayerGame? playerGame)
        {
            if (game.HeroManager is not { } heroes || playerGame == null) return;
            heroes.AddInventory(playerGame);
            heroes.CurrentHeroInventory?.Refresh();
            var hero = heroes.CurrentHeroInventory?.GetCurrentHero();
            game.ProfileManager.UpdateFromOstraEnginePlayerGame(playerGame, hero);
            if (hero != null) game.UpdateSFSHeroData(hero);
        }

        public void EquipDefaultHero(Action<bool>? callback) => game.EquipHero(game.HeroManager?.BuildHeroConfigWithHeroId(HeroService.kDefaultHero), callback);

        public void EquipHero(IHeroConfig? hero, Action<bool>? callback)
        {
            if (hero != null && game.HeroManager?.CurrentHeroInventory is { } heroes) heroes.EquipHero(hero, callback);
            else callback?.Invoke(false);
        }

        public void SetUpManagers()
        {
            QZRegionServerManager.Init();
            ChatManager.Init(new ChatEventManager(), CountryFlagDetailManager.CurrentSelectedCountry);
            VoiceChatManager.SetPlayerId(VLSDKManager.PlayerId);
            if (game.configData is not { } config) return;
            game.PlayerPetManager = new PetManager(config.petConfigData);
            MissionStatListener.Instance.RegisterTracker(game.PlayerPetManager.DataTracker);
            game.PlayerEmoteManager = new EmoteManager(config.emoteConfigData);
            game.PlayerEmoteManager.EquipDefaultEmotes();
            RentalManager.Instance.Init();
        }

        public void SetupHeroServices()
        {
            if (game.HeroManager is not null || VLSDKManager.CurrentPlayerGame is not { } record) return;
            var tracker = new HeroSystemDataTracker();
            MissionStatListener.Instance.RegisterTracker(tracker);
            game.SkinManager = new SkinManager(PurchaseManager.Instance, tracker);
            game.HeroManager = new HeroService(game.SkinManager, tracker);
            game.ProgressionManager = new HeroProgression(game.HeroManager, tracker);
            game.HeroManager.AddBuilder(new PlayerStatsBuilder(game.ProgressionManager.GetMod));
            game.SetCurrentHeroInProfile(record);
        }

        public Task FetchPlayerTasks() => VLSDKManager.Instance.TaskManager.FetchTasks(Api.TaskType.Alltasks, clearTasks: true);

        public void InitOfferManager()
        {
            game.GameOfferManager = new OfferManager();
            game.GameOfferManager.Init();
            game.GameOfferManager.RefreshConfigs();
        }

        public void InitCrateManager()
        {
            game.CrateManager = new CrateManager(VLSDKManager.Instance.PlayerCrateService, game.HeroManager);
            game.CrateManager.Init();
        }

        /// <summary>Saves the player's country, and sends it to the chat and the backend.</summary>
        public void SaveCountry(string countryCode, bool notify)
        {
            CountryFlagDetailManager.CurrentSelectedCountry = countryCode;
            ChatManager.Instance?.SetCountry(countryCode);
            if (notify) QZ_GameEventHandler.Instance().OnCountryChangedByPlayer?.Invoke(countryCode);
            if (countryCode.Length > 0 && VLSDKManager.CurrentPlayer != null) VLSDKManager.Instance.UpdateCountry(countryCode, callback: null);
        }

        /// <summary>Sends the chosen country to the backend if the backend has another one. The player may have been offline when choosing it.</summary>
        public void TellCountryAgain()
        {
            string country = CountryFlagDetailManager.CurrentSelectedCountry;
            if (country.Length > 0 && VLSDKManager.CurrentPlayer is { } player && player.country != country)
                VLSDKManager.Instance.UpdateCountry(country, callback: null);
        }

        /// <summary>Sets the country of a player who hasn't chosen one: the account's, or else this computer's. The country may remain unknown.</summary>
        public async Task FetchCountryDetails()
        {
            if (CountryFlagDetailManager.CurrentSelectedCountry.Length > 0) return;
            string code = await FindCountry();
            // The player may have chosen a country in the meantime.
            if (game.IsAlive() && code.Length > 0 && CountryFlagDetailManager.CurrentSelectedCountry.Length == 0) game.SaveCountry(code, notify: false);
        }

        public void LogInitEvent(bool isSuccess, string failReason = "")
        {
            string step = isSuccess ? "Init_Success" : "Init_Failed";
            if (AnalyticsParameterTracking.TotalMatchesEnded > 0) Tracker.LogUIInteractionEvent(step, "Home_Screen", "Loading", "Home_Screen_UI");
            else if (isSuccess) Tracker.LogFTUEFunnel(step, new() { ["ram"] = Device.Memory });
            else Tracker.LogFTUEFunnel(step, failReason.Length == 0 ? null : new() { ["errorReason"] = failReason, ["ram"] = Device.Memory });
        }

        void OnInitCallback(Action<VLAPIResponse<VLPlayerProfile>>? onInitComplete, VLAPIResponse<VLPlayerProfile> response)
        {
            if (response.IsSuccess && !VLSDKManager.IsCachedUser)
            {
                // No account is stored on this computer.
                game.RegisterPlayer(registration => game.OnRegistered(registration, onInitComplete));
                return;
            }
            game.LogInitEvent(response.IsSuccess, response.Status.ToString());
            if (response is { IsSuccess: true, Response: { } profile }) game.SetUpPlayer(profile, response.Token);
            onInitComplete?.Invoke(response);
        }

        void OnRegistered(VLRegisterResponse registration, Action<VLAPIResponse<VLPlayerProfile>>? onInitComplete)
        {
            var response = new VLAPIResponse<VLPlayerProfile>(registration.ResponseStatus, registration.profile, registration.Token);
            game.LogInitEvent(response.IsSuccess, response.Status.ToString());
            // The callback may come before the set-up, since the loading screen still waits a little before it opens the game.
            onInitComplete?.Invoke(response);
            if (registration is { IsSuccess: true, profile: { } profile }) game.SetUpPlayer(profile, registration.Token);
        }

        /// <summary>Sets up everything that needs to know the player, in an order in which each part finds what it uses.</summary>
        void SetUpPlayer(VLPlayerProfile profile, string? token)
        {
            game.SetBackKeyHandlerCheck();
            game.SetupMissions();
            game.configData = new GameConfigData();
            game.configData.SetupABTestData();
            // Reads the pets and emotes from configData.
            game.SetUpManagers();
            // The saved profile must be loaded first, since setting up the heroes changes it.
            game.ProfileManager.Init();
            game.SetupHeroServices();
            VLFriendManager.Instance.Refresh(VLConstants.ClientGameId);
            var adReports = new AdReports();
            QZ.Core.CalendarManager.Instance.Init(adReports);
            AdManager.GetInstance().Init(new AdManagerInitArgs(AdSettingsManager.GetInstance(), adAnalytics: adReports, adDisplayCheck: adReports));
            QZSocialAccountManager.Instance.SetupSocialAccount(onSetupCancelled: null, isForce: false);
            game.FetchPlayerTasks().Forget();
            game.InitOfferManager();
            game.TrophyLeagueManager.Init().Forget();
            game.BattlePassManager.Init();
            // The crates use the HeroManager, which SetupHeroServices has created.
            game.InitCrateManager();
            // Fetches the daily wheel in advance.
            game.GetSpinner(force: true);
            // SetupHeroServices refreshes only heroes that it has just created.
            game.HeroManager?.CurrentHeroInventory?.Refresh();
            game.HeroManager?.BotConfiguration.LoadBotData();
            // A chosen country is already stored here, but the chat and the account may not know it yet.
            if (CountryFlagDetailManager.CurrentSelectedCountry is { Length: > 0 } country) game.SaveCountry(country, notify: true);
            else game.FetchCountryDetails().Forget();
            // Also needs the HeroManager, to equip the default hero.
            game.SetProfileDetails(profile, token);
            if (VLSDKManager.CurrentPlayerGame is { } record) game.OnPlayerGameFetched(record);
            ChatManager.Instance?.Connect();
            PurchaseManager.Instance.RequestIAPProductData();
            bool isOwnServer = ServerAddress.Current.Certificate != null;
            // The game's own server ends together with the game, so the saved room no longer exists.
            if (isOwnServer) game.ClearSFSRoomCode();
        }
    }

    /// <summary>The country of the account, or else of this computer; empty if both are unknown.</summary>
    static async Task<string> FindCountry()
    {
        // The player may have chosen a country on another computer.
        if (VLSDKManager.CurrentPlayer?.country is { Length: > 0 } chosen) return chosen;
        string located = await VLSDKManager.Instance.GetDeviceCountryISO();
        if (located.Length > 0) return located;
        bool isListed = CountryFlagDetailManager.GetInstance().CountryFlagDetails.Exists(country => country.CountryCode == Device.Country);
        return isListed ? Device.Country : "";
    }

    static void OnInitProgressCallback(float progress, Action<float>? onInitProgress)
    {
        if (AnalyticsParameterTracking.TotalMatchesCompletedOrAbandoned == 0)
        {
            // No progress below kSyncProgress is reported.
            string step = progress switch
            {
                >= kSyncProgress and < kSignInProgress => "Init_Progress_SyncConfigs",
                >= kSignInProgress and < kDoneProgress => "Init_Progress_RegisterOrSessionCreate",
                _ => "Init_Progress_Complete",
            };
            Tracker.LogFTUEFunnel(step);
        }
        onInitProgress?.Invoke(progress);
    }
}
