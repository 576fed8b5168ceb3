using System.Globalization;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Client;

/// <summary>
/// Saves the player's preferences, the hints that have been shown, and a copy of the profile and the owned items on this device. The game starts with that
/// copy.
/// </summary>
public sealed class ProfileManager
{
    internal const string kFps = "in_gameFpsSetting";
    const int kDefaultFps = 30, kComputerFps = 60;
    const string kMoveJoystickFixed = "py_mjkf", kModeHintSeen = "mode_tt_k";

    // Shared by the screens of a lobby or a match, and never saved.
    public bool isTapToMove = true;
    public int iKickRemainingCount;
    public bool isKickRunningOn, isGameMatchStartingEvent, isShowMapObjective, isSquidIsLand;
    public int MaxWeaponAssistDisplayCount;

    static LobbyRules.KickRules Kicks => MatchRules.Of<LobbyRules>().KickVotes;
    internal static int KicksPerLobby => Kicks.PrivateKicksByHost;
    internal static int KicksPerMatch => Kicks.PerMatch;
    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;
    static ILocalStorage Store => LocalStorage.Instance;

    /// <summary>Sets the frame rate to 60 if it has never been set. The default is meant for phones.</summary>
    public void ChooseFirstFps()
    {
        if (!Store.HasKey(kFps)) StoredGameFps = kComputerFps;
    }

    public int StoredGameFps
    {
        get => Store.GetInt(kFps, kDefaultFps);
        set => Store.SetInt(kFps, value);
    }

    /// <summary>Despite its name, true while the hint about modes is due.</summary>
    public bool ModeToolTipShown => ProfileStats.Mine.GetTotalMatchesPlayed() == Settings.ModeToolTipIndex && !Get(kModeHintSeen, false);

    /// <summary>Saves that the player has seen the hint about modes, so that it isn't due again.</summary>
    public void MarkModeToolTipAsSeen() => Store.SetBool(kModeHintSeen, true);

    /// <summary>Number of shooter matches that the player has started. Counted separately for each name that the player has had.</summary>
    public int HeroPlayedCount
    {
        get => Store.GetInt(HeroPlayedKey, 0);
        set => Store.SetInt(HeroPlayedKey, value);
    }

    /// <summary>True if shooter matches hide the opponents that the player can't see. Not to be confused with <see cref="isAimVisionEnabled"/>.</summary>
    public bool isConeOfVisionEnabled => Settings.IsAimVisionEnabled;

    public bool LastMatchWon { get => Get("lastMatch_k", false); set => Store.SetBool("lastMatch_k", value); }

    /// <summary>Trophies won or lost in the last match; 0 once the home screen has shown them.</summary>
    public int LastMatchTrophyCount { get => Get("lastMatchTrophyCount_k", 0); set => Store.SetInt("lastMatchTrophyCount_k", value); }
    public bool IsFirstTimeFTUELogSend { get => Get("ftue_log_k", false); set => Store.SetBool("ftue_log_k", value); }
    public bool IsFirstTimeTutorialShowed { get => Get("py_tut_k", false); set => Store.SetBool("py_tut_k", value); }

    /// <summary>The step that the crate tutorial has reached, one of <see cref="CrateTutorialSteps"/>.</summary>
    public int CrateFTUECount { get => Get("py_crate_k", 0); set => Store.SetInt("py_crate_k", value); }
    public int CrateReminderCount { get => Get("py_crate_rem_k", 0); set => Store.SetInt("py_crate_rem_k", value); }

    /// <summary>Despite its name, number of shooter matches since a banner last announced that a hero can be upgraded.</summary>
    public int HeroUpgradeCount { get => Get("h_upgrade_k", 0); set => Store.SetInt("h_upgrade_k", value); }
    public bool IsLeaderboardFtueShown { get => Get("leaderboardFtue", false); set => Store.SetBool("leaderboardFtue", value); }

    /// <summary>The step that the tutorial of the season pass has reached, one of <see cref="BattlePassTutroialSteps"/>.</summary>
    public int BattlePassFTUECount { get => Get("bp_ftue_k", 0); set => Store.SetInt("bp_ftue_k", value); }

    /// <summary>Despite its name, the level of the season pass whose video was shown last. Nothing reads it.</summary>
    public int MileStoneCount { get => Get("bp_msc_k", 0); set => Store.SetInt("bp_msc_k", value); }
    public int EventPopupShowCount { get => Get("event_popup_count", 0); set => Store.SetInt("event_popup_count", value); }

    /// <summary>Counts down with each team match. The hints for the first matches are shown until it is below 0.</summary>
    public int InGameOnboardingCount
    {
        get => Get("ingame_onboarding_count_k", Settings.InGameOnboardingCount);
        set => Store.SetInt("ingame_onboarding_count_k", value);
    }
    public int LoadingTutorialCount { get => Get("loading_tut_count", 0); set => Store.SetInt("loading_tut_count", value); }

    /// <summary>The server's date and time when the event popup was last shown, as <see cref="EventButton"/> writes it; "0" if it never was.</summary>
    public string LastEventPopupShowTime { get => Get("last_event_popup_time", "0"); set => Store.SetString("last_event_popup_time", value); }
    public int LastBattlePassLevel { get => Get("lastBattlePassLevel", 0); set => Store.SetInt("lastBattlePassLevel", value); }
    public bool IsPowerUpFTUEShown { get => Get("PowerupFtue", false); set => Store.SetBool("PowerupFtue", value); }
    public bool IsAmmoFTUEShown { get => Get("AmmoFtue", false); set => Store.SetBool("AmmoFtue", value); }
    public int ReviveFtueCount { get => Get("revive_ftue_count", 0); set => Store.SetInt("revive_ftue_count", value); }

    /// <summary>Id of the event that was chosen last.</summary>
    public string EventMode { get => Get("bp_mode_k", ""); set => Store.SetString("bp_mode_k", value); }

    /// <summary>Id of the event without a fee that the player chose last in a tab; empty if there is none. The tab is identified by its first mode.</summary>
    public string GetChoiceOf(GameMode tab) => Get($"bp_mode_{tab}", "");
    public void SetChoiceOf(GameMode tab, string eventId) => Store.SetString($"bp_mode_{tab}", eventId);

    /// <summary>Despite its name, set when a match begins, and cleared at the latest when the player leaves it. Nothing reads it.</summary>
    public bool IsAbandoned { get => Get("gm_abnd_k", false); set => Store.SetBool("gm_abnd_k", value); }

    // Number of the player's next rounds that show hints. Each counts down when its round begins, the one for the glass bridge even below 0.
    public int GlassBridgeFTUECout { get => Get("gm_gb_ftue_k", 2); set => Store.SetInt("gm_gb_ftue_k", value); }
    public int RedGreenLightFTUECout { get => Get("gm_sr_ftue_k", 2); set => Store.SetInt("gm_sr_ftue_k", value); }

    /// <summary>True once the player has closed the large map in this match. Only the first time, the map shrinks into the task list.</summary>
    public bool isShowTwoOptionsButton { get => Get("is_sh_two_opt_k", false); set => Store.SetBool("is_sh_two_opt_k", value); }

    /// <summary>True to never ask the player for feedback again. Nothing sets it, since the question comes at growing intervals anyway.</summary>
    public bool isRateUsDone { get => Get("rt_us_done_k", false); set => Store.SetBool("rt_us_done_k", value); }

    /// <summary>Number of public matches between two requests for a review. It grows with each request.</summary>
    public int iInAppNextReviewCount { get => Get("rvw_next_cnt", Settings.RateUsCounter); set => Store.SetInt("rvw_next_cnt", value); }

    /// <summary>Number of public matches until the player is asked for a review. The request then waits for a win.</summary>
    public int iInAppReviewCount { get => Get("rvw_cnt", Settings.RateUsCounter); set => Store.SetInt("rvw_cnt", value); }

    /// <summary>True if the joystick stays in place outside shooter matches. For those, see <see cref="isMoveJoystickFixed"/>.</summary>
    public bool isFixedJoystick { get => Get("jyk_k", false); set => Store.SetBool("jyk_k", value); }
    public bool isUserModifiedControls { get => Get("py_upctrl", false); set => Store.SetBool("py_upctrl", value); }
    public bool isAutoAim { get => Get("py_aaim", Settings.IsAutoAimEnabled); set => Store.SetBool("py_aaim", value); }
    public bool isSpamShooting { get => Get("py_sshoot", true); set => Store.SetBool("py_sshoot", value); }
    public bool isAutoAimVisionEnabled { get => Get("py_aaimvision", Settings.AutoAimVision); set => Store.SetBool("py_aaimvision", value); }
    public bool isMoveJoystickFixed { get => Get(kMoveJoystickFixed, true); set => Store.SetBool(kMoveJoystickFixed, value); }

    /// <summary>True to show the laser of the weapon.</summary>
    public bool isAimVisionEnabled { get => Get("py_avsn", true); set => Store.SetBool("py_avsn", value); }
    public float aimSensitivtyLevel { get => Get("py_sens", 0.5f); set => Store.SetFloat("py_sens", value); }
    public bool isWeaponTextAssistEnabled { get => Get("py_wta", false); set => Store.SetBool("py_wta", value); }
    public int PowerUpFTUEShowCount { get => Get("pwr_ftue_k", 0); set => Store.SetInt("pwr_ftue_k", value); }
    public int StormFTUEShowCount { get => Get("storm_ftue_k", 0); set => Store.SetInt("storm_ftue_k", value); }

    // Each of these is true once the player has seen the hint about power-ups of this kind.
    public bool HealthEquipFtueShow { get => Get("health_ftue_k", false); set => Store.SetBool("health_ftue_k", value); }
    public bool SpeedEquipFtueShow { get => Get("speed_ftue_k", false); set => Store.SetBool("speed_ftue_k", value); }
    public int CurrentControlConfig { get => Get("control_config", 0); set => Store.SetInt("control_config", value); }

    // The highest league and division that the player has been told about. -1 until the home screen has opened for the first time.
    public int CurrentLeague { get => Get("league_k", -1); set => Store.SetInt("league_k", value); }
    public int CurrentDivision { get => Get("division_k", -1); set => Store.SetInt("division_k", value); }

    static string HeroPlayedKey => "hd_gp" + GameManager.GetInstance().GetMyProfile()?.Avatar?.DisplayName;

    /// <summary>Loads the profile of the last start, or creates a new one.</summary>
    public void Init()
    {
        var profile = ReadProfileFromLocalStorage();
        if (profile == null)
        {
            DebugLogger.Log("No local profile, creating one");
            profile = GenerateDefaultProfile();
            SaveProfileToLocalStorage(profile);
        }
        profile.AppVersion = TarselBuildInfo.GetVersionDisplayString();
        profile.DeviceId = TarselDeviceInfo.DeviceId;
        // There is no value for computers.
        profile.DeviceType = Protocol.Rooms.DeviceType.ANDROID;
        var items = ReadItemsOwnedFromLocalStorage();
        if (items == null)
        {
            items = GenerateDefaultItemsOwned();
            SaveOwnedItemsToLocalStorage(items);
        }
        GameData.MyProfile = profile;
        GameData.MyOwnedItems = items;
    }

    public Profile GenerateDefaultProfile() => new()
    {
        // With a single colour to choose from, the outfit always has the first one.
        Avatar = Avatar.GetDefaultAvatar(GameSettingsManager.RandomNickName, totalColors: 1),
        Hero = GetGameManager().CurrentHero?.ToHero(),
    };

    public List<string> GenerateDefaultItemsOwned() => [];

    public Profile? ReadProfileFromLocalStorage() => User.Read(Store.GetString(Prefs.PROFILE))?.ToProfile();

    /// <summary>Saves the profile, but not the session token: the file isn't encrypted, and every start opens a new session.</summary>
    public void SaveProfileToLocalStorage(Profile? profile)
    {
        if (profile != null) Store.SetString(Prefs.PROFILE, (User.FromProfile(profile) with { token = "" }).ToString());
    }

    public List<string>? ReadItemsOwnedFromLocalStorage() => Inventory.Read(Store.GetString(Prefs.ITEMS_OWNED))?.items;

    public void SaveOwnedItemsToLocalStorage(List<string>? itemsOwned)
    {
        if (itemsOwned != null) Store.SetString(Prefs.ITEMS_OWNED, new Inventory(itemsOwned).ToString());
    }

    /// <summary>Adds an item to those that the player owns. Returns false if it was there already.</summary>
    public bool AddToOwnedItems(string id)
    {
        if (GameData.MyOwnedItems.Contains(id)) return false;
        GameData.MyOwnedItems.Add(id);
        SaveOwnedItemsToLocalStorage(GameData.MyOwnedItems);
        return true;
    }

    /// <summary>Takes over the player's ids and names from the backend.</summary>
    public void UpdateFromOstraEngineProfile(string playerId, string shortId, string displayName, string userName, string token, bool isTestUser)
    {
        var profile = GameData.MyProfile ??= GenerateDefaultProfile();
        profile.OstraEngineId = playerId;
        profile.OstraEngineShortId = shortId;
        profile.OstraEngineName = userName;
        profile.OstraEngineToken = token;
        profile.IsTester = isTestUser;
        profile.Avatar ??= new Avatar();
        profile.Avatar.DisplayName = displayName;
        SaveProfileToLocalStorage(profile);
    }

    /// <summary>Takes over what the player wears and owns, and the chosen hero.</summary>
    public void UpdateFromOstraEnginePlayerGame(VLPlayerGame playerGame, IPlayerHero? currentHero)
    {
        var profile = GameData.MyProfile;
        var avatar = profile.Avatar ??= new Avatar();
        foreach (var item in playerGame.EquippedItems ?? [])
        {
            switch (item.Slot)
            {
                case Avatar.SKIN_SLOT: avatar.HeroId = item.ItemId; break;
                case Avatar.HAT_SLOT: avatar.Hat = item.ItemId; break;
                case Avatar.PET_SLOT: avatar.Pet = item.ItemId; break;
                case Avatar.COLOR_SLOT when int.TryParse(item.ItemId, CultureInfo.InvariantCulture, out int color): avatar.Color = color; break;
            }
        }
        SaveProfileToLocalStorage(profile);
        // The hero isn't part of the saved profile.
        if (currentHero != null) profile.Hero = currentHero.ToHero();
        if (playerGame.OwnedItems is not { } owned) return;
        GameData.MyOwnedItems = [.. owned];
        SaveOwnedItemsToLocalStorage(GameData.MyOwnedItems);
    }

    public static GameManager GetGameManager() => GameManager.GetInstance();

    static GameData GameData => GetGameManager().GameData;

    // The first read of a preference saves its default, so that later changes of the remote settings don't affect the player.
    static bool Get(string key, bool defaultValue)
    {
        if (!Store.HasKey(key)) Store.SetBool(key, defaultValue);
        return Store.GetBool(key);
    }

    static int Get(string key, int defaultValue)
    {
        if (!Store.HasKey(key)) Store.SetInt(key, defaultValue);
        return Store.GetInt(key);
    }

    static float Get(string key, float defaultValue)
    {
        if (!Store.HasKey(key)) Store.SetFloat(key, defaultValue);
        return Store.GetFloat(key);
    }

    static string Get(string key, string defaultValue)
    {
        if (!Store.HasKey(key)) Store.SetString(key, defaultValue);
        return Store.GetStringOrDefault(key);
    }

    /// <summary>Keys of the profile and the owned items in the local storage.</summary>
    static class Prefs
    {
        public const string PROFILE = VLSDK.kStoredProfile;
        public const string ITEMS_OWNED = "io";
    }

    /// <summary>The items that the player owns, as saved on this device.</summary>
    sealed record Inventory(List<string> items)
    {
        public static Inventory? Read(string? text) =>
            Json.ReadObject(text)?.GetValueOrDefault("items") is List<object?> items ? new([.. items.OfType<string>()]) : null;

        public override string ToString() => Json.Write(new Dictionary<string, object?> { ["items"] = items });
    }
}
