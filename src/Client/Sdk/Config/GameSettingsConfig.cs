/*
 * Holds the game's adjustable settings as properties bound to short JSON keys, and answers lookups
 * over them. A key missing from the JSON leaves the property's initializer in place, or false, 0
 * or null where there is none. The lookup methods at the end turn null collections and unmatched
 * keys into a built-in list, a neutral value or null, so they can be called before any collection
 * is configured. The nickname list comes from a separate source, is read on first use and is then
 * cached in the object.
 */
using System.Text.Json.Serialization;
using Protocol;
using Tarsel.Core;

namespace Client;

/// <summary>Switches and numbers that the game's makers can change without a new version.</summary>
public sealed class GameSettingsConfig
{
    /// <summary>
    /// Nicknames passes this to Util.ReadConfigFromFileOrResource; content that doesn't parse to a
    /// list yields no names.
    /// </summary>
    const string kNicknames = "jsons/zor_nicknames";
    /// <summary>
    /// Key in InviteSettings whose entry serves invite keys that have none of their own.
    /// </summary>
    const string kDefaultInvite = "default";

    /// <summary>
    /// Used when SupportedLanguages is null. GetAllLanguages hands out a copy, so a caller that
    /// edits its list can't change this shared array.
    /// </summary>
    static readonly string[] sAllLanguages =
    [
        "English (United States)", "French", "Russian", "Indonesian (Bahasa)", "Italian", "German",
        "Spanish (Spain)", "Spanish (Mexico)", "Portuguese (Brazil)", "Portuguese (Portugal)",
    ];

    /// <summary>
    /// Null until Nicknames is first read, then kept for the life of this object, even if the list
    /// came out empty.
    /// </summary>
    List<string>? mNicknames;

    // Voice chat and audio
    [JsonPropertyName("ffreq")] public int FeedbackFrequency { get; set; }
    [JsonPropertyName("resetf")] public bool ShouldResetFeedback { get; set; }
    [JsonPropertyName("hec")] public bool EnableHEC { get; set; }
    [JsonPropertyName("audio")] public bool EnableAudioChat { get; set; }
    [JsonPropertyName("pub_audio")] public bool AllowVoiceChatInPublicRoom { get; set; } = true;
    [JsonPropertyName("mp_gss")] public bool ShowMissionProgression { get; set; } = true;
    [JsonPropertyName("dlk")] public bool ShowDailyLogin { get; set; }
    [JsonPropertyName("mic")] public int DefaultMicVolume { get; set; }
    [JsonPropertyName("spkr")] public int DefaultSpeakerVolume { get; set; }
    [JsonPropertyName("retry")] public int RetryCount { get; set; }
    [JsonPropertyName("retrydur")] public int RetryWaitDurationInSeconds { get; set; }
    [JsonPropertyName("reconn")] public bool ShouldReconnectChat { get; set; }
    /// <summary>
    /// Raw value, where 0 counts as not chosen. AudioProfileOption and AudioScenarioOption supply
    /// the replacements for this and the next setting.
    /// </summary>
    [JsonPropertyName("audio_profile")] public int AudioProfile { get; set; }
    [JsonPropertyName("audio_scenario")] public int AudioScenario { get; set; }
    [JsonPropertyName("enable_spkr_join")] public bool EnableSpeakerOnJoin { get; set; }
    [JsonPropertyName("aec")] public bool EnableAEC { get; set; }
    /// <summary>
    /// Stays at -1 when the key is missing, which keeps an unset limit apart from a configured 0.
    /// The background limit below follows the same rule.
    /// </summary>
    [JsonPropertyName("max_sfx_vol_call")] public float MaxSFXVolInCall { get; set; } = -1;
    [JsonPropertyName("max_bg_vol_call")] public float MaxBGVolInCall { get; set; } = -1;
    [JsonPropertyName("voice_pc")] public bool JoinVoiceChatOnPlayerCount { get; set; }
    [JsonPropertyName("ext_render")] public bool EnableExternalRenderForVoice { get; set; }

    // Rooms, privacy and connection
    [JsonPropertyName("shw_p")] public bool ShowPrivacyToggle { get; set; }
    [JsonPropertyName("shw_c")] public bool ShowCodeInPublic { get; set; }
    [JsonPropertyName("shw_a")] public bool ShowAbbr { get; set; }
    [JsonPropertyName("pctp")] public int PlayerCountForTogglePrivacy { get; set; } = 2;
    [JsonPropertyName("game_end_reconn")] public bool AllowReconnectOnGameEnd { get; set; } = true;
    /// <summary>
    /// Order matters: the lookups by id and by prefix fall back to the first region when nothing
    /// matches, so the first entry acts as the default.
    /// </summary>
    [JsonPropertyName("regions")] public List<GameRegionConfig>? GameRegions { get; set; }
    [JsonPropertyName("cser")] public bool UseCountryRegionForServer { get; set; } = true;
    [JsonPropertyName("defc")] public string DefaultCountryCode { get; set; } = "IN";
    [JsonPropertyName("curl")] public string CountrySearchUrl { get; set; } = "";
    [JsonPropertyName("serl")] public bool ShouldLogServerSelection { get; set; } = true;
    [JsonPropertyName("sfsto")] public float SFSTimeOutInSeconds { get; set; } = 30;
    [JsonPropertyName("maxping")] public int MaxPing { get; set; } = 500;
    [JsonPropertyName("mInts")] public int MinimumInternetSpeed { get; set; } = 5;
    [JsonPropertyName("egcp")] public bool ShouldEnableGCP { get; set; }

    // Names, search, login and chat
    [JsonPropertyName("nm_len")] public int MaxNameLength { get; set; } = 16;
    [JsonPropertyName("search_pg_len")] public int SearchPageSize { get; set; } = 10;
    [JsonPropertyName("search_inpt_len")] public int SearchInputStrLength { get; set; } = 1;
    [JsonPropertyName("one_sig")] public bool ShouldRegisterPushToken { get; set; } = true;
    /// <summary>
    /// Null selects the built-in languages, but an empty list counts as configured and is returned
    /// empty.
    /// </summary>
    [JsonPropertyName("lang")] public List<string>? SupportedLanguages { get; set; }
    [JsonPropertyName("auto_soc")] public bool AllowAutoSocialLogin { get; set; }
    [JsonPropertyName("fb_login")] public bool AllowFBLogin { get; set; }
    [JsonPropertyName("shw_soc")] public bool ShowSocialLogin { get; set; } = true;
    [JsonPropertyName("soc_logout")] public bool AllowSocialLogout { get; set; } = true;
    [JsonPropertyName("dfil")] public bool DropFilteredMessages { get; set; } = true;
    [JsonPropertyName("bfil")] public bool EnableBadWordFilter { get; set; } = true;
    [JsonPropertyName("ctchlmt")] public int ChatCharacterLimit { get; set; } = 200;
    [JsonPropertyName("addf")] public bool AllowAddFriendInGame { get; set; } = true;
    [JsonPropertyName("addfndm")] public int NumMatchesToShowAddFriend { get; set; } = 1;

    // Invites, referral and event popups
    [JsonPropertyName("invites")] public Dictionary<string, InviteSetting>? InviteSettings { get; set; }
    [JsonPropertyName("ref")] public ReferralSetting? FriendReferralSetting { get; set; }
    [JsonPropertyName("ios_ref")] public string IosRefLinkUrl { get; set; } = "";
    [JsonPropertyName("gg_ref")] public string AndroidRefLinkUrl { get; set; } = "";
    [JsonPropertyName("evt_popup")] public Dictionary<string, EventPopupSetting>? EventPopupSettingDict { get; set; }
    [JsonPropertyName("terl")] public string VantroRewardLink { get; set; } = "";
    [JsonPropertyName("IOSVantroEvent")] public bool ShowIOSEvent { get; set; } = true;

    // Economy, shop and pass
    [JsonPropertyName("all_ads")] public bool AllowOnlyAdsAsCoinSource { get; set; }
    [JsonPropertyName("avpr1")] public int FirstAvatarPromoShowCheck { get; set; } = 5;
    [JsonPropertyName("avpr2")] public int SecondAvatarPromoShowCheck { get; set; } = 9;
    [JsonPropertyName("earngem")] public bool ShowEarnGems { get; set; }
    [JsonPropertyName("tbo")] public int TimeBetweenOffers { get; set; } = 120;
    [JsonPropertyName("hork")] public int HomeScreenRefreshTime { get; set; } = 20;
    /// <summary>
    /// The key soc feeds this count, while auto_soc, shw_soc and soc_logout feed the social login
    /// switches.
    /// </summary>
    [JsonPropertyName("soc")] public int SessionOfferCount { get; set; } = 3;
    [JsonPropertyName("omtc")] public int OfferMatchCount { get; set; } = 2;
    [JsonPropertyName("owc")] public int OfferWinCount { get; set; } = 1;
    [JsonPropertyName("hcp")] public int HeroCardPercentage { get; set; }
    [JsonPropertyName("ssdo")] public bool ShowSessionDoubleOffer { get; set; }
    [JsonPropertyName("bpeh")] public List<string>? BattlepassExclusiveHero { get; set; }
    [JsonPropertyName("cfh")] public List<string>? CrateFreeHeros { get; set; }
    [JsonPropertyName("bpdp")] public bool BattlePassDirectPurchase { get; set; } = true;
    [JsonPropertyName("bpftc")] public int BattlePassFTUECount { get; set; } = 2;
    [JsonPropertyName("SBPB")] public bool ShowBattlePassBtn { get; set; } = true;
    [JsonPropertyName("sca")] public bool ShowCrateAnimation { get; set; } = true;
    /// <summary>
    /// Replaces the default shop as a whole: null gives the single default tab, while an empty list
    /// leaves GetShopTab with nothing to find.
    /// </summary>
    [JsonPropertyName("ShopTab")] public List<ShopTab>? ShopTabList { get; set; }
    [JsonPropertyName("sct")] public bool ShowCreatorTab { get; set; } = true;
    [JsonPropertyName("ssct")] public bool ShopShowCreatorTab { get; set; } = true;
    [JsonPropertyName("clUrl")] public string CreatorLearnUrl { get; set; } = "";
    [JsonPropertyName("cbgUrl")] public string CreatorBgUrl { get; set; } = "";
    [JsonPropertyName("obd")] public bool OfferByDescending { get; set; } = true;
    [JsonPropertyName("cbd")] public bool CrateByDescending { get; set; } = true;
    [JsonPropertyName("RepeatableOffer")] public List<RepeatableOffer>? RepeatableOfferList { get; set; }
    [JsonPropertyName("emck")] public bool MissionClaimEnable { get; set; } = true;
    [JsonPropertyName("ratecnt")] public int RateUsCounter { get; set; } = 6;

    // Hero shooter tuning
    [JsonPropertyName("aaim")] public bool IsAutoAimEnabled { get; set; }
    [JsonPropertyName("aav")] public bool IsAimVisionEnabled { get; set; }
    [JsonPropertyName("autoaimvision")] public bool AutoAimVision { get; set; } = true;
    [JsonPropertyName("autoaim_active_time")] public float AutoAimActiveTime { get; set; } = 0.5f;
    [JsonPropertyName("amassang")] public float AimAssistAngle { get; set; } = 15;
    [JsonPropertyName("amassminrtspd")] public float AimAssistMinSensitivity { get; set; } = 0.1f;
    [JsonPropertyName("maxamrtspd")] public float MaxAimRotationSpeed { get; set; } = 90;
    [JsonPropertyName("amacc")] public float AimAcceleration { get; set; } = 20;
    [JsonPropertyName("avr")] public float AimVisionRadius { get; set; }
    [JsonPropertyName("coneOfVisionFactorKey")] public float ConeOfVisionFactor { get; set; } = 17;
    [JsonPropertyName("bltvsblvsn")] public bool BulletVisibleOutVision { get; set; } = true;
    [JsonPropertyName("mvthl")] public float MovementThresholdForLagCompensation { get; set; } = 0.01f;
    [JsonPropertyName("ldthl")] public float LocalDistanceThresholdForLagCompensation { get; set; } = 5;
    [JsonPropertyName("mvassndge")] public float MovementAssistNudge { get; set; } = 7;
    [JsonPropertyName("spdpwactdur")] public int SpeedPowerUpActivateDuration { get; set; } = 10000;
    [JsonPropertyName("spdpwcoldur")] public int SpeedPowerUpCoolDownDuration { get; set; } = 5000;
    [JsonPropertyName("spdpwmx")] public int SpeedPowerUpMaxStackCount { get; set; } = 3;
    [JsonPropertyName("spdpwincper")] public float SpeedPowerUpIncPer { get; set; } = 10;
    [JsonPropertyName("hlthpwactdur")] public int HealthPowerUpActivateDuration { get; set; } = 3000;
    [JsonPropertyName("hlthpwcoldur")] public int HealthPowerUpCoolDownDuration { get; set; } = 1000;
    [JsonPropertyName("hlthpwmx")] public int HealthPowerUpMaxStackCount { get; set; } = 3;
    [JsonPropertyName("pwrfrblnk")] public int PowerUpRefreshBlinkTime { get; set; } = 4;
    [JsonPropertyName("codspd")] public float CircleOfDeathSpeed { get; set; } = 1;
    [JsonPropertyName("strmd")] public float StormMarkerDuration { get; set; } = 10;
    [JsonPropertyName("chdwnspd")] public float CharacterDownSpeed { get; set; } = 2;
    [JsonPropertyName("fspm")] public float FreezeSpeedMultiplier { get; set; } = 0.35f;
    [JsonPropertyName("ptb_del")] public float PTBSquadSpawnDelay { get; set; } = 0.2f;
    [JsonPropertyName("mumbaiCameraSize")] public float MumbaiMapCameraMultiplier { get; set; } = 1;
    [JsonPropertyName("pumbleWarCameraSize")] public float PumbleWarMapCameraMultiplier { get; set; } = 1;
    [JsonPropertyName("swRplyBtn")] public bool SwitchReplayButtonPosition { get; set; }
    [JsonPropertyName("gatedHeros")] public List<string>? GatedHerosForZombieMode { get; set; }
    [JsonPropertyName("minZombieDamage")] public float MiniZombieDamage { get; set; } = 75;
    [JsonPropertyName("midZombieDamage")] public float MidiZombieDamage { get; set; } = 100;
    [JsonPropertyName("maxZombieDamage")] public float MaxiZombieDamage { get; set; } = 200;
    [JsonPropertyName("zombieHealthCooldown")] public float ZombieHealthCooldown { get; set; } = 60;
    [JsonPropertyName("zombieGrenadeCooldown")] public float ZombieGrenadeCooldown { get; set; } = 25;

    // Modes, onboarding and tutorials
    [JsonPropertyName("srdm")] public bool ShowRandomMode { get; set; } = true;
    [JsonPropertyName("smmi")] public bool ShowMatchModeIndex { get; set; }
    [JsonPropertyName("mmi")] public int MatchModeIndex { get; set; }
    [JsonPropertyName("epd")] public bool EventModePersistence { get; set; }
    [JsonPropertyName("mtti")] public int ModeToolTipIndex { get; set; } = 4;
    [JsonPropertyName("eftue")] public bool ShouldEnableFTUE { get; set; } = true;
    [JsonPropertyName("ageFTUE")] public bool AgeFTUE { get; set; } = true;
    [JsonPropertyName("newUserFTUE")] public bool NewUserFTUE { get; set; } = true;
    [JsonPropertyName("oldFTUE")] public bool OldFTUE { get; set; }
    [JsonPropertyName("newFTUE")] public bool NewFTUE { get; set; } = true;
    [JsonPropertyName("ftueEnemyId")] public string NewFTUEEnemyId { get; set; } = "IGS-1";
    [JsonPropertyName("ftueSkipEnemyId")] public string NewFTUESkipEnemyId { get; set; } = "IGS-3";
    [JsonPropertyName("ftueBossEnemyId")] public string NewFTUEBossEnemyId { get; set; } = "IGS-13";
    [JsonPropertyName("tryHero")] public bool TryHero { get; set; } = true;
    [JsonPropertyName("inGameOnboarding")] public bool InGameOnboarding { get; set; } = true;
    [JsonPropertyName("inGameOnboardingCount")] public int InGameOnboardingCount { get; set; } = 2;
    /// <summary>
    /// The key is spelled grassOnboardingDelay, unlike the property. JSON is matched against the
    /// attribute, so keep that text when renaming the property.
    /// </summary>
    [JsonPropertyName("grassOnboardingDelay")] public float GassOnboardingDelay { get; set; } = 1.5f;
    [JsonPropertyName("upgrade_ftue_level")] public int UpgradeFtueLevel { get; set; } = 2;
    [JsonPropertyName("LCHI")] public string LegendaryCrateHeroId { get; set; } = "IGS-18";
    [JsonPropertyName("download_gate")] public bool DownloadGate { get; set; }
    [JsonPropertyName("ShowSplashDefault")] public bool ShowSplashDefault { get; set; }

    // Leaderboards and trophy league
    [JsonPropertyName("elbwzc")] public int EventLeaderboardWinZone { get; set; } = 100;
    /// <summary>
    /// Searched in list order, and the first entry whose division contains the number wins, so the
    /// order decides between overlapping entries.
    /// </summary>
    [JsonPropertyName("TrophyDivision")] public List<TrophyDivision>? trophyDivisions { get; set; }
    /// <summary>
    /// The position in the list is the league number, starting at 0, so inserting a name shifts
    /// those after it.
    /// </summary>
    [JsonPropertyName("TrophyLeagueName")] public List<string>? TrophyLeagueName { get; set; }
    [JsonPropertyName("ShowGLBTimer")] public bool ShowGlobleLeadeboardTimer { get; set; }
    [JsonPropertyName("GLBAID")] public string GlobalLeaderBoardAllId { get; set; } = "QUORREL-GLOBAL-LB";
    [JsonPropertyName("GLBWID")] public string GlobalLeaderBoardWeeklyId { get; set; } = "QUORREL-WEEKLY-LB";
    [JsonPropertyName("GLBAN")] public string GlobalLeaderBoardAllName { get; set; } = "ALL TIME";
    [JsonPropertyName("GLBWN")] public string GlobalLeaderBoardWeeklyName { get; set; } = "WEEKLY";

    // Maps
    [JsonPropertyName("maplvl")] public Dictionary<string, int>? UnlockedMapLevel { get; set; }

    /// <summary>
    /// A missing key and an explicit 0 look the same here and both give 1. Other values pass
    /// unchanged, so 4 stays 4.
    /// </summary>
    [JsonIgnore] public int AudioProfileOption => AudioProfile == 0 ? 1 : AudioProfile;
    /// <summary>
    /// Works like AudioProfileOption, but 0 becomes 3.
    /// </summary>
    [JsonIgnore] public int AudioScenarioOption => AudioScenario == 0 ? 3 : AudioScenario;
    /// <summary>
    /// Loads the names on first use: entries that aren't strings are dropped, and a result that
    /// isn't a list becomes an empty one. The ??= stores the outcome, so the source isn't read
    /// again. Callers receive the cached list itself, so their edits would persist. JsonIgnore
    /// keeps serialization from triggering the load.
    /// </summary>
    [JsonIgnore] public List<string> Nicknames => mNicknames ??= (Json.Read(Util.ReadConfigFromFileOrResource(kNicknames)) as List<object?>)?.OfType<string>().ToList() ?? [];

    /// <summary>A nickname with a number, no longer than names may be.</summary>
    [JsonIgnore]
    public string RandomNickName
    {
        // Draws anew on each read, so store the result if the same name is needed twice.
        // Uniqueness isn't checked.
        get
        {
            // Without nicknames, the name is just the number added below. Otherwise the index must
            // stay below Count, so this relies on GetRandomNumber excluding its upper bound.
            var name = Nicknames.Count == 0 ? "" : Nicknames[Util.GetRandomNumber(0, Nicknames.Count)];
            name += Util.GetRandomNumber(0, 999);
            // Cuts from the end, so digits are lost before letters. With a limit of 16, a
            // 15-letter nickname and the number 123 make 18 characters, of which the letters and
            // the digit 1 remain. MaxNameLength must not be negative, or the range throws.
            return name.Length > MaxNameLength ? name[..MaxNameLength] : name;
        }
    }

    /// <summary>
    /// A configured list is returned itself, not copied, so a caller that edits it changes the
    /// settings.
    /// </summary>
    public List<string> GetAllLanguages() => SupportedLanguages ?? [.. sAllLanguages];

    /// <summary>
    /// Tries the exact key first, then the default entry; a key stored with a null value also falls
    /// through. Returns null when neither exists or nothing is configured.
    /// </summary>
    public InviteSetting? GetInviteSetting(string inviteKey) =>
        InviteSettings?.GetValueOrDefault(inviteKey) ?? InviteSettings?.GetValueOrDefault(kDefaultInvite);

    /// <summary>
    /// Builds a new dictionary on each call, so callers may change the result freely. The values
    /// are numbers of games played: 0 for mansion, 5 for prison.
    /// </summary>
    public static Dictionary<string, int> DefaultMapLvlUnlock() => new() { ["mansion"] = 0, ["prison"] = 5 };
    /// <summary>
    /// A configured table replaces the default one instead of merging with it: if it lists only
    /// mansion, prison yields 0, not 5. An unknown map also gives 0, but a null name throws.
    /// </summary>
    public int GetNumGamesPlayedToUnlockMap(string map) => (UnlockedMapLevel ?? DefaultMapLvlUnlock()).GetValueOrDefault(map);
    /// <summary>
    /// Returns 0 if no entry covers the division, which looks the same as an entry whose value is
    /// 0.
    /// </summary>
    public int GetTrophyLeagueDivisionValue(int division) => trophyDivisions?.Find(entry => entry.division.Contains(division))?.value ?? 0;
    /// <summary>
    /// ElementAtOrDefault accepts a negative league or one past the end, so an unknown league
    /// yields an empty string instead of an exception.
    /// </summary>
    public string GetTrophyLeagueName(int league) => TrophyLeagueName?.ElementAtOrDefault(league) ?? "";
    /// <summary>
    /// Ids are compared case-sensitively, and a missing list gates no hero.
    /// </summary>
    public bool IsHeroGated(string heroId) => GatedHerosForZombieMode?.Contains(heroId) ?? false;

    public static ShopTab[] DefaultShopList() => [new ShopTab("Offer", "OFFER", 0)];
    /// <summary>
    /// Compares the tab's own index, not its place in the list, so tabs may be stored in any order.
    /// The first match wins; null means there is none.
    /// </summary>
    public ShopTab? GetShopTab(int index) => (ShopTabList ?? [.. DefaultShopList()]).Find(tab => tab.index == index);
    public ShopTab? GetShopTab(string type) => (ShopTabList ?? [.. DefaultShopList()]).Find(tab => tab.Type == type);
    /// <summary>
    /// An unlisted offer counts as 1, while a listed one returns its own Count, even if that is 0.
    /// </summary>
    public int GetRepeatableOfferCount(string id) => RepeatableOfferList?.Find(offer => offer.OfferId == id)?.Count ?? 1;

    /// <summary>
    /// Has no fallback, unlike the lookups by id and prefix. SetPingRate relies on the null for an
    /// unknown abbreviation to skip the update.
    /// </summary>
    public GameRegionConfig? GetGameRegion(string displayNameAbbr) => GameRegions?.Find(region => region.DisplayNameAbbr == displayNameAbbr);
    /// <summary>
    /// The region returned can have another Id than the one asked for, because of the fallback.
    /// Compare the Id where an exact match matters. Null means that no regions are configured.
    /// </summary>
    public GameRegionConfig? GetGameRegionForId(int id) => GameRegions?.Find(region => region.Id == id) ?? GameRegions?.FirstOrDefault();
    /// <summary>
    /// If several regions share a country, the first in the list is returned. An unmatched code
    /// gives null, so the caller has to choose its own fallback.
    /// </summary>
    public GameRegionConfig? GetGameRegionForISOCode(string isoCode) => GameRegions?.Find(region => region.CountryCode == isoCode);

    /// <summary>
    /// Does nothing if the abbreviation is unknown or no regions are configured. If regions share
    /// an abbreviation, just the first is updated.
    /// </summary>
    public void SetPingRate(string displayNameAbbr, long pingRate)
    {
        if (GetGameRegion(displayNameAbbr) is { } region)
            region.PingRate = pingRate;
    }

    /// <summary>A room code begins with the prefix of the server that hosts it.</summary>
    public GameRegionConfig? GetGameRegionConfigWithPrefix(string prefix) =>
        GameRegions?.Find(region => region.HasServerWithPrefix(prefix)) ?? GameRegions?.FirstOrDefault();

    /// <summary>
    /// Finds the region first, then asks it for the server. If no region claims the prefix, the
    /// first region is asked instead, so a null result has to be expected, as it is when there are
    /// no regions.
    /// </summary>
    public GameServerDetails? GetGameServerWithPrefix(string prefix) => GetGameRegionConfigWithPrefix(prefix)?.GetGameServerWithPrefix(prefix);
}
