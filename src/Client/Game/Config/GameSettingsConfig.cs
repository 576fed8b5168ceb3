/*
 * Holds the remote settings as JSON properties, with helpers that turn raw values into usable
 * ones. A key that is absent from the JSON leaves the property's initial value in place, so the
 * initializers are the defaults. Some power-up settings instead fall back to the match rules
 * whenever they are read. Lists and dictionaries without an initializer stay null until the JSON
 * supplies them, and the lookup methods at the end handle that with a built-in default, a neutral
 * value or null. Nicknames come from a file of their own, read on first use and then kept.
 */
using System.Numerics;
using System.Text.Json.Serialization;
using Protocol;
using Protocol.Rooms;
using Tarsel.Core;

namespace Client;

/// <summary>Remote settings: switches and numbers that can be changed without a new version of the game.</summary>
public sealed class GameSettingsConfig
{
    /// <summary>
    /// The keys are constants because attribute arguments must be known at compile time. Changing a
    /// text here changes which JSON entry the property is read from; an entry under the old key
    /// would then no longer reach it, and the default would apply.
    /// </summary>
    public const string FeedbackFrequency_Key = "ffreq";
    public const string ResetFeedback_Key = "resetf";
    public const string EnableHEC_Key = "hec";
    public const string EnableAudioChat_Key = "audio";
    public const string AllowAudioInPublicKey = "pub_audio";
    public const string MissionProgressionKey = "mp_gss";
    public const string DailyLoginKey = "dlk";
    public const string MicVolume_Key = "mic";
    public const string Speaker_Key = "spkr";
    public const string Retry_Key = "retry";
    public const string Retry_Dur = "retrydur";
    public const string Reconn_Key = "reconn";
    public const string AudioProfileOptionKey = "audio_profile";
    public const string AudioScenarioOptionKey = "audio_scenario";
    public const string EnableSpeakerOnJoinKey = "enable_spkr_join";
    public const string EnableAECKey = "aec";
    public const string MaxSFXVolInCallKey = "max_sfx_vol_call";
    public const string MaxBGVolInCallKey = "max_bg_vol_call";
    public const string JoinVoiceChatOnPlayerCountKey = "voice_pc";
    public const string EnableExternalRenderKey = "ext_render";
    public const string ShowPrivacyToggleKey = "shw_p";
    public const string ShowCodeInPublicKey = "shw_c";
    public const string ShowAbbrKey = "shw_a";
    public const string PlayerCountForTogglePrivacyKey = "pctp";
    public const string AllowReconnectOnGameEndKey = "game_end_reconn";
    public const string GameRegionsKey = "regions";
    public const string UseCountryRegionForServerKey = "cser";
    public const string CountrySearchUrlKey = "curl";
    public const string MinimunInternetSpeed = "mInts";
    public const string NameLengthKey = "nm_len";
    public const string SearchPageSizeKey = "search_pg_len";
    public const string SearchInputStrLengthKey = "search_inpt_len";
    public const string RegisterPushTokenKey = "one_sig";
    public const string LangKey = "lang";
    public const string AutoSocialLoginKey = "auto_soc";
    public const string AllowFBLoginKey = "fb_login";
    public const string ShowSocialLoginKey = "shw_soc";
    public const string AllowSocialLogoutKey = "soc_logout";
    public const string DropFilteredMsgKey = "dfil";
    public const string EnableBadWordFilterKey = "bfil";
    public const string ChatCharacterLimitKey = "ctchlmt";
    public const string AllowAddFriendInGameKey = "addf";
    public const string InvitesKey = "invites";
    public const string ReferralSettingKey = "ref";
    public const string IosRefLinkKey = "ios_ref";
    public const string AndroidRefLinkKey = "gg_ref";
    public const string GameEventPopupKey = "evt_popup";
    public const string VantroEventRewardLink = "terl";
    public const string AllowOnlyAdsAsCoinSourceKey = "all_ads";
    public const string TimeBetweenOfferKey = "tbo";
    public const string HomeScreenOfferRefreshKey = "hork";
    public const string SessionOfferCountKey = "soc";
    public const string BattlePassFtueCount = "bpftc";
    public const string EnableMissionClaimKey = "emck";
    public const string AutoAim = "aaim";
    public const string AimVision = "aav";
    public const string AimAssistAngleKey = "amassang";
    public const string AimAssistMinSensitivityKey = "amassminrtspd";
    public const string MaxAimRotationSpeedKey = "maxamrtspd";
    public const string AimAccelerationKey = "amacc";
    public const string AimVisionRadiusKey = "avr";
    public const string coneOfVisionFactorKey = "coneOfVisionFactorKey";
    public const string BulletVisibleOutVisionKey = "bltvsblvsn";
    public const string MovementThresholdForLagCompensationKey = "mvthl";
    public const string LocalDistanceThresholdForLagCompensationKey = "ldthl";
    public const string MovementAssistNudgeKey = "mvassndge";
    public const string SpeedPowerUpActivateDurationKey = "spdpwactdur";
    public const string SpeedPowerUpCoolDownDurationKey = "spdpwcoldur";
    public const string SpeedPowerUpMaxStackCountKey = "spdpwmx";
    public const string SpeedPowerUpIncPerKey = "spdpwincper";
    public const string HealthPowerUpActivateDurationKey = "hlthpwactdur";
    public const string HealthPowerUpCoolDownDurationKey = "hlthpwcoldur";
    public const string HealthPowerUpMaxStackCountKey = "hlthpwmx";
    public const string PowerUpRefreshBlinkTimeKey = "pwrfrblnk";
    public const string StormMarkerDurationKey = "strmd";
    public const string CharacterDownSpeedKey = "chdwnspd";
    public const string FreezeSpeedMultiplierKey = "fspm";
    public const string MumbaiCameraSize = "mumbaiCameraSize";
    public const string PumbleWarCameraSize = "pumbleWarCameraSize";
    public const string SwitchReplayPosition = "swRplyBtn";
    public const string EventLeaderboardWinZoneCount = "elbwzc";
    public const string UnlockKey = "maplvl";

    const string kNicknames = "jsons/zor_nicknames";
    /// <summary>
    /// Entry of InviteSettings that stands in for invite keys without a usable entry of their own.
    /// </summary>
    const string kDefaultInvite = "default";

    /// <summary>
    /// Used only if the settings bring no list of languages. GetAllLanguages hands out a copy, so
    /// callers can't change this array through it.
    /// </summary>
    static readonly string[] sAllLanguages =
    [
        "English (United States)", "French", "Russian", "Indonesian (Bahasa)", "Italian", "German",
        "Spanish (Spain)", "Spanish (Mexico)", "Portuguese (Brazil)", "Portuguese (Portugal)",
    ];

    /// <summary>
    /// Null means not read yet. An empty list is a finished result too, so a file without usable
    /// names isn't read again.
    /// </summary>
    List<string>? mNicknames;

    // Voice chat, audio, mission progress and daily login
    [JsonPropertyName(FeedbackFrequency_Key)] public int FeedbackFrequency { get; set; }
    /// <summary>
    /// Switches without an initializer are off, and numbers without one are 0, if the JSON leaves
    /// them out. Those that should be on by default need an explicit true.
    /// </summary>
    [JsonPropertyName(ResetFeedback_Key)] public bool ShouldResetFeedback { get; set; }
    [JsonPropertyName(EnableHEC_Key)] public bool EnableHEC { get; set; }
    [JsonPropertyName(EnableAudioChat_Key)] public bool EnableAudioChat { get; set; }
    [JsonPropertyName(AllowAudioInPublicKey)] public bool AllowVoiceChatInPublicRoom { get; set; } = true;
    [JsonPropertyName(MissionProgressionKey)] public bool ShowMissionProgression { get; set; } = true;
    [JsonPropertyName(DailyLoginKey)] public bool ShowDailyLogin { get; set; }
    [JsonPropertyName(MicVolume_Key)] public int DefaultMicVolume { get; set; }
    [JsonPropertyName(Speaker_Key)] public int DefaultSpeakerVolume { get; set; }
    [JsonPropertyName(Retry_Key)] public int RetryCount { get; set; }
    [JsonPropertyName(Retry_Dur)] public int RetryWaitDurationInSeconds { get; set; }
    [JsonPropertyName(Reconn_Key)] public bool ShouldReconnectChat { get; set; }
    /// <summary>
    /// The raw value, where 0 means that there is no setting. AudioProfileOption replaces that 0
    /// with 1 and passes other values on without a range check.
    /// </summary>
    [JsonPropertyName(AudioProfileOptionKey)] public int AudioProfile { get; set; }
    /// <summary>
    /// The raw value; AudioScenarioOption turns 0 into 3 and leaves other values as they are.
    /// </summary>
    [JsonPropertyName(AudioScenarioOptionKey)] public int AudioScenario { get; set; }
    [JsonPropertyName(EnableSpeakerOnJoinKey)] public bool EnableSpeakerOnJoin { get; set; }
    [JsonPropertyName(EnableAECKey)] public bool EnableAEC { get; set; }

    /// <summary>Maximum volume of effects during a voice chat, from 0 to 1. If negative, a default applies.</summary>
    [JsonPropertyName(MaxSFXVolInCallKey)] public float MaxSFXVolInCall { get; set; } = -1;

    /// <summary>Maximum volume of music during a voice chat, from 0 to 1. If negative, a default applies.</summary>
    [JsonPropertyName(MaxBGVolInCallKey)] public float MaxBGVolInCall { get; set; } = -1;
    [JsonPropertyName(JoinVoiceChatOnPlayerCountKey)] public bool JoinVoiceChatOnPlayerCount { get; set; }
    [JsonPropertyName(EnableExternalRenderKey)] public bool EnableExternalRenderForVoice { get; set; }

    // Rooms, privacy and connection
    [JsonPropertyName(ShowPrivacyToggleKey)] public bool ShowPrivacyToggle { get; set; }
    [JsonPropertyName(ShowCodeInPublicKey)] public bool ShowCodeInPublic { get; set; }
    [JsonPropertyName(ShowAbbrKey)] public bool ShowAbbr { get; set; }
    [JsonPropertyName(PlayerCountForTogglePrivacyKey)] public int PlayerCountForTogglePrivacy { get; set; } = 2;
    [JsonPropertyName(AllowReconnectOnGameEndKey)] public bool AllowReconnectOnGameEnd { get; set; } = true;
    /// <summary>
    /// The order matters: GetGameRegionForId and GetGameRegionConfigWithPrefix fall back to the
    /// first entry. The entries also carry state from the running game, since SetPingRate writes
    /// into them.
    /// </summary>
    [JsonPropertyName(GameRegionsKey)] public List<GameRegionConfig>? GameRegions { get; set; }
    [JsonPropertyName(UseCountryRegionForServerKey)] public bool UseCountryRegionForServer { get; set; } = true;
    [JsonPropertyName("defc")] public string DefaultCountryCode { get; set; } = "IN";
    [JsonPropertyName(CountrySearchUrlKey)] public string CountrySearchUrl { get; set; } = "";
    [JsonPropertyName("serl")] public bool ShouldLogServerSelection { get; set; } = true;
    [JsonPropertyName("sfsto")] public float SFSTimeOutInSeconds { get; set; } = 30;
    [JsonPropertyName("maxping")] public int MaxPing { get; set; } = 500;
    [JsonPropertyName(MinimunInternetSpeed)] public int MinimumInternetSpeed { get; set; } = 5;
    [JsonPropertyName("egcp")] public bool ShouldEnableGCP { get; set; }

    /// <summary>Base URL of the host for additional files, such as country flags; empty if there is no such host.</summary>
    [JsonPropertyName("cthst")] public string ContentHostUrl { get; set; } = "";

    // Names, search, login and chat
    [JsonPropertyName(NameLengthKey)] public int MaxNameLength { get; set; } = 16;
    [JsonPropertyName(SearchPageSizeKey)] public int SearchPageSize { get; set; } = 10;
    [JsonPropertyName(SearchInputStrLengthKey)] public int SearchInputStrLength { get; set; } = 1;
    [JsonPropertyName(RegisterPushTokenKey)] public bool ShouldRegisterPushToken { get; set; } = true;
    /// <summary>
    /// Null selects the built-in languages, but an empty list from the JSON is kept, and
    /// GetAllLanguages then returns no languages.
    /// </summary>
    [JsonPropertyName(LangKey)] public List<string>? SupportedLanguages { get; set; }
    [JsonPropertyName(AutoSocialLoginKey)] public bool AllowAutoSocialLogin { get; set; }
    [JsonPropertyName(AllowFBLoginKey)] public bool AllowFBLogin { get; set; }
    [JsonPropertyName(ShowSocialLoginKey)] public bool ShowSocialLogin { get; set; } = true;
    [JsonPropertyName(AllowSocialLogoutKey)] public bool AllowSocialLogout { get; set; } = true;
    [JsonPropertyName(DropFilteredMsgKey)] public bool DropFilteredMessages { get; set; } = true;
    [JsonPropertyName(EnableBadWordFilterKey)] public bool EnableBadWordFilter { get; set; } = true;
    [JsonPropertyName(ChatCharacterLimitKey)] public int ChatCharacterLimit { get; set; } = 200;
    [JsonPropertyName(AllowAddFriendInGameKey)] public bool AllowAddFriendInGame { get; set; } = true;
    [JsonPropertyName("addfndm")] public int NumMatchesToShowAddFriend { get; set; } = 1;

    // Invites, referral and event popups
    [JsonPropertyName(InvitesKey)] public Dictionary<string, InviteSetting>? InviteSettings { get; set; }
    [JsonPropertyName(ReferralSettingKey)] public ReferralSetting? FriendReferralSetting { get; set; }
    [JsonPropertyName(IosRefLinkKey)] public string IosRefLinkUrl { get; set; } = "";
    [JsonPropertyName(AndroidRefLinkKey)] public string AndroidRefLinkUrl { get; set; } = "";
    [JsonPropertyName(GameEventPopupKey)] public Dictionary<string, EventPopupSetting>? EventPopupSettingDict { get; set; }
    /// <summary>
    /// Builds a new wrapper on each read from the current dictionary, which may be null. It is kept
    /// out of the JSON because the dictionary above already carries the data.
    /// </summary>
    [JsonIgnore] public EventPopupSettings EventPopupSettings => new(EventPopupSettingDict);
    [JsonPropertyName(VantroEventRewardLink)] public string VantroRewardLink { get; set; } = "";
    [JsonPropertyName("IOSVantroEvent")] public bool ShowIOSEvent { get; set; } = true;

    // Economy, shop and pass
    [JsonPropertyName(AllowOnlyAdsAsCoinSourceKey)] public bool AllowOnlyAdsAsCoinSource { get; set; }
    [JsonPropertyName("avpr1")] public int FirstAvatarPromoShowCheck { get; set; } = 5;
    [JsonPropertyName("avpr2")] public int SecondAvatarPromoShowCheck { get; set; } = 9;
    [JsonPropertyName("earngem")] public bool ShowEarnGems { get; set; }
    [JsonPropertyName(TimeBetweenOfferKey)] public int TimeBetweenOffers { get; set; } = 120;
    [JsonPropertyName(HomeScreenOfferRefreshKey)] public int HomeScreenRefreshTime { get; set; } = 20;
    [JsonPropertyName(SessionOfferCountKey)] public int SessionOfferCount { get; set; } = 3;
    [JsonPropertyName("omtc")] public int OfferMatchCount { get; set; } = 2;
    [JsonPropertyName("owc")] public int OfferWinCount { get; set; } = 1;
    [JsonPropertyName("hcp")] public int HeroCardPercentage { get; set; }
    [JsonPropertyName("ssdo")] public bool ShowSessionDoubleOffer { get; set; }
    [JsonPropertyName("bpeh")] public List<string>? BattlepassExclusiveHero { get; set; }
    [JsonPropertyName("cfh")] public List<string>? CrateFreeHeros { get; set; }
    [JsonPropertyName("bpdp")] public bool BattlePassDirectPurchase { get; set; } = true;
    [JsonPropertyName(BattlePassFtueCount)] public int BattlePassFTUECount { get; set; } = 2;
    [JsonPropertyName("SBPB")] public bool ShowBattlePassBtn { get; set; } = true;
    [JsonPropertyName("sca")] public bool ShowCrateAnimation { get; set; } = true;
    /// <summary>
    /// Null makes GetShopTab search DefaultShopList. A list from the JSON replaces that default
    /// completely, even if it is empty.
    /// </summary>
    [JsonPropertyName("ShopTab")] public List<ShopTab>? ShopTabList { get; set; }
    [JsonPropertyName("sct")] public bool ShowCreatorTab { get; set; } = true;
    [JsonPropertyName("ssct")] public bool ShopShowCreatorTab { get; set; } = true;
    [JsonPropertyName("clUrl")] public string CreatorLearnUrl { get; set; } = "";
    [JsonPropertyName("cbgUrl")] public string CreatorBgUrl { get; set; } = "";
    [JsonPropertyName("obd")] public bool OfferByDescending { get; set; } = true;
    [JsonPropertyName("cbd")] public bool CrateByDescending { get; set; } = true;
    /// <summary>
    /// Offers that aren't listed here count as 1 in GetRepeatableOfferCount.
    /// </summary>
    [JsonPropertyName("RepeatableOffer")] public List<RepeatableOffer>? RepeatableOfferList { get; set; }
    [JsonPropertyName(EnableMissionClaimKey)] public bool MissionClaimEnable { get; set; } = true;
    [JsonPropertyName("ratecnt")] public int RateUsCounter { get; set; } = 6;

    // Hero shooter tuning
    [JsonPropertyName(AutoAim)] public bool IsAutoAimEnabled { get; set; }
    [JsonPropertyName(AimVision)] public bool IsAimVisionEnabled { get; set; }
    [JsonPropertyName("autoaimvision")] public bool AutoAimVision { get; set; } = true;
    [JsonPropertyName("autoaim_active_time")] public float AutoAimActiveTime { get; set; } = 0.5f;
    [JsonPropertyName(AimAssistAngleKey)] public float AimAssistAngle { get; set; } = 15;
    [JsonPropertyName(AimAssistMinSensitivityKey)] public float AimAssistMinSensitivity { get; set; } = 0.1f;
    [JsonPropertyName(MaxAimRotationSpeedKey)] public float MaxAimRotationSpeed { get; set; } = 90;
    [JsonPropertyName(AimAccelerationKey)] public float AimAcceleration { get; set; } = 20;
    [JsonPropertyName(AimVisionRadiusKey)] public float AimVisionRadius { get; set; }
    [JsonPropertyName(coneOfVisionFactorKey)] public float ConeOfVisionFactor { get; set; } = 17;
    [JsonPropertyName(BulletVisibleOutVisionKey)] public bool BulletVisibleOutVision { get; set; } = true;
    [JsonPropertyName(MovementThresholdForLagCompensationKey)] public float MovementThresholdForLagCompensation { get; set; } = 0.01f;
    [JsonPropertyName(LocalDistanceThresholdForLagCompensationKey)] public float LocalDistanceThresholdForLagCompensation { get; set; } = 5;
    [JsonPropertyName(MovementAssistNudgeKey)] public float MovementAssistNudge { get; set; } = 7;

    // PositiveOr: if the setting isn't positive, the match rules decide. Durations of power-ups are in milliseconds, the increase in speed is in percent.
    [JsonPropertyName(SpeedPowerUpActivateDurationKey)]
    public int SpeedPowerUpActivateDuration { get => PositiveOr(field, ToMilliseconds(SpeedRules.Active)); set; }
    /// <summary>
    /// The setter stores the raw number and the getter chooses on each read, so the stored 0
    /// remains a sign for "use the rule". For example, with 0 stored and a rule of 1.5 seconds, the
    /// getter gives 1500. The rule is worked out before PositiveOr compares, so the match rules
    /// must be available even if the setting is positive.
    /// </summary>
    [JsonPropertyName(SpeedPowerUpCoolDownDurationKey)]
    public int SpeedPowerUpCoolDownDuration { get => PositiveOr(field, ToMilliseconds(SpeedRules.Cooldown)); set; }
    /// <summary>
    /// Has a fixed default and no fallback to the rules, unlike the count for health; a 0 from the
    /// JSON is returned as 0.
    /// </summary>
    [JsonPropertyName(SpeedPowerUpMaxStackCountKey)] public int SpeedPowerUpMaxStackCount { get; set; } = 3;
    /// <summary>
    /// The rule is a fraction and the setting a percentage, hence the factor: a rule of 0.25 gives
    /// 25. A setting must be written as 25, not 0.25.
    /// </summary>
    [JsonPropertyName(SpeedPowerUpIncPerKey)] public float SpeedPowerUpIncPer { get => PositiveOr(field, 100 * SpeedRules.Faster); set; }
    [JsonPropertyName(HealthPowerUpActivateDurationKey)]
    public int HealthPowerUpActivateDuration { get => PositiveOr(field, ToMilliseconds(HealthRules.Active)); set; }
    /// <summary>
    /// Falls back like the cooldown for speed, but takes the rule from the health power-up.
    /// </summary>
    [JsonPropertyName(HealthPowerUpCoolDownDurationKey)]
    public int HealthPowerUpCoolDownDuration { get => PositiveOr(field, ToMilliseconds(HealthRules.Cooldown)); set; }
    /// <summary>
    /// The fallback comes from the slots in the royale rules, not from the shooter rules that
    /// supply the durations. If those have no slot for health, the result is 0.
    /// </summary>
    [JsonPropertyName(HealthPowerUpMaxStackCountKey)]
    public int HealthPowerUpMaxStackCount { get => PositiveOr(field, SlotSize(Powerup.HEALTH)); set; }
    [JsonPropertyName(PowerUpRefreshBlinkTimeKey)] public int PowerUpRefreshBlinkTime { get; set; } = 4;
    [JsonPropertyName("codspd")] public float CircleOfDeathSpeed { get; set; } = 1;
    [JsonPropertyName(StormMarkerDurationKey)] public float StormMarkerDuration { get; set; } = 10;
    [JsonPropertyName(CharacterDownSpeedKey)] public float CharacterDownSpeed { get; set; } = 2;
    /// <summary>
    /// Falls back to the slowing factor of the "tornado" area. Since 0 counts as unset, a setting
    /// of 0 can't be used to stop movement completely; a small positive number is returned as it
    /// is.
    /// </summary>
    [JsonPropertyName(FreezeSpeedMultiplierKey)] public float FreezeSpeedMultiplier { get => PositiveOr(field, Shooter.Areas["tornado"].Slow); set; }
    [JsonPropertyName("ptb_del")] public float PTBSquadSpawnDelay { get; set; } = 0.2f;
    [JsonPropertyName(MumbaiCameraSize)] public float MumbaiMapCameraMultiplier { get; set; } = 1;
    [JsonPropertyName(PumbleWarCameraSize)] public float PumbleWarMapCameraMultiplier { get; set; } = 1;
    [JsonPropertyName(SwitchReplayPosition)] public bool SwitchReplayButtonPosition { get; set; }
    /// <summary>
    /// Null or an empty list means that IsHeroGated returns false for all heroes.
    /// </summary>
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
    /// <summary>
    /// Also the starting point for A/B testing: GameConfigData passes it to the test data, and
    /// returns it from IsTutorialEnabled if the test holds no bool for the tutorial.
    /// </summary>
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
    [JsonPropertyName("grassOnboardingDelay")] public float GassOnboardingDelay { get; set; } = 1.5f;
    [JsonPropertyName("upgrade_ftue_level")] public int UpgradeFtueLevel { get; set; } = 2;
    [JsonPropertyName("LCHI")] public string LegendaryCrateHeroId { get; set; } = "IGS-18";
    [JsonPropertyName("download_gate")] public bool DownloadGate { get; set; }
    [JsonPropertyName("ShowSplashDefault")] public bool ShowSplashDefault { get; set; }

    // Leaderboards and trophy league
    [JsonPropertyName(EventLeaderboardWinZoneCount)] public int EventLeaderboardWinZone { get; set; } = 100;
    /// <summary>
    /// An entry can cover several divisions with one value. If two entries contain the same
    /// division, the earlier one wins.
    /// </summary>
    [JsonPropertyName("TrophyDivision")] public List<TrophyDivision>? trophyDivisions { get; set; }
    /// <summary>
    /// The position in the list is the league number, counted from 0, so inserting a name shifts
    /// the leagues after it.
    /// </summary>
    [JsonPropertyName("TrophyLeagueName")] public List<string>? TrophyLeagueName { get; set; }
    [JsonPropertyName("ShowGLBTimer")] public bool ShowGlobleLeadeboardTimer { get; set; }
    [JsonPropertyName("GLBAID")] public string GlobalLeaderBoardAllId { get; set; } = "QUORREL-GLOBAL-LB";
    [JsonPropertyName("GLBWID")] public string GlobalLeaderBoardWeeklyId { get; set; } = "QUORREL-WEEKLY-LB";
    [JsonPropertyName("GLBAN")] public string GlobalLeaderBoardAllName { get; set; } = "ALL TIME";
    [JsonPropertyName("GLBWN")] public string GlobalLeaderBoardWeeklyName { get; set; } = "WEEKLY";

    // Maps
    /// <summary>
    /// Number of matches, by map, that a player must have played before the game announces that the map is unlocked. Only the prison map is announced. The
    /// number itself unlocks nothing.
    /// </summary>
    [JsonPropertyName(UnlockKey)] public Dictionary<string, int>? UnlockedMapLevel { get; set; }

    /// <summary>Quality of speech in voice chats, from 1 to 3; 1 if there is no setting.</summary>
    [JsonIgnore] public int AudioProfileOption => AudioProfile == 0 ? 1 : AudioProfile;

    /// <summary>Number of packets to collect before speech is played; 3 if there is no setting.</summary>
    [JsonIgnore] public int AudioScenarioOption => AudioScenario == 0 ? 3 : AudioScenario;

    /// <summary>
    /// Reads the file on first access and returns the same list from then on; a caller that changes
    /// the list changes it for later random names too. Ignoring it in JSON also keeps serialization
    /// from triggering the read.
    /// </summary>
    [JsonIgnore] public List<string> Nicknames => mNicknames ??= ReadNicknames();

    /// <summary>
    /// Looked up on each use and not stored, so the fallbacks follow the rules that MatchRules
    /// returns at that moment.
    /// </summary>
    static ShooterRules Shooter => MatchRules.Of<ShooterRules>();
    static ShooterRules.PowerUpRules SpeedRules => Shooter.PowerUps[Powerup.SPEED];
    static ShooterRules.PowerUpRules HealthRules => Shooter.PowerUps[Powerup.HEALTH];
    /// <summary>
    /// Gives 0 for a power-up without a slot, where the lookups of SpeedRules and HealthRules
    /// expect their entry to exist.
    /// </summary>
    static int SlotSize(string powerUp) => MatchRules.Of<RoyaleRules>().Slots.GetValueOrDefault(powerUp);

    /// <summary>A random nickname with a number, cut to the maximum length of names.</summary>
    [JsonIgnore]
    public string RandomNickName
    {
        get
        {
            // Without nicknames there is nothing to index, so the name consists of the number
            // alone.
            var name = Nicknames.Count == 0 ? "" : Nicknames[Util.GetRandomNumber(0, Nicknames.Count)];
            // The number makes equal names less likely, but doesn't rule them out.
            name += Util.GetRandomNumber(0, 999);
            // Cuts from the end, so digits are lost before letters. With a limit of 16, a nickname
            // of 14 letters and the number 527 make 17 characters, and the last digit goes,
            // leaving "52" at the end.
            return name.Length > MaxNameLength ? name[..MaxNameLength] : name;
        }
    }

    static List<string> ReadNicknames()
    {
        var text = Util.ReadConfigFromFileOrResource(kNicknames);
        // Anything but a JSON array gives an empty list, and entries that aren't strings,
        // including null, are skipped.
        return Json.Read(text) is List<object?> names ? [.. names.OfType<string>()] : [];
    }

    /// <summary>URL of a file on the content host; empty if there is no content host.</summary>
    public string AddressOnContentHost(string path) => ContentHostUrl == "" ? "" : $"{ContentHostUrl.TrimEnd('/')}/{path}";

    /// <summary>
    /// The list from the settings is returned itself, not as a copy, so changes made by a caller
    /// would alter the settings. The built-in languages are copied for each call.
    /// </summary>
    public List<string> GetAllLanguages() => SupportedLanguages ?? [.. sAllLanguages];

    /// <summary>
    /// Tries the key, then the default entry, then gives null. An entry that is present but null is
    /// treated like a missing one.
    /// </summary>
    public InviteSetting? GetInviteSetting(string inviteKey) =>
        InviteSettings?.GetValueOrDefault(inviteKey) ?? InviteSettings?.GetValueOrDefault(kDefaultInvite);

    /// <summary>
    /// Creates a new dictionary for each call, so a caller may change its copy without affecting
    /// others.
    /// </summary>
    public static Dictionary<string, int> DefaultMapLvlUnlock() => new() { ["mansion"] = 0, ["prison"] = 5 };
    /// <summary>
    /// The settings replace the defaults as a whole and aren't merged with them. If the JSON lists
    /// only "mansion", then "prison" gives 0 and not the default 5. Unknown maps give 0 as well.
    /// </summary>
    public int GetNumGamesPlayedToUnlockMap(string map) => (UnlockedMapLevel ?? DefaultMapLvlUnlock()).GetValueOrDefault(map);
    /// <summary>
    /// Gives 0 both for a division that no entry contains and for missing settings, so callers
    /// can't tell these from a real value of 0.
    /// </summary>
    public int GetTrophyLeagueDivisionValue(int division) => trophyDivisions?.Find(entry => entry.division.Contains(division))?.value ?? 0;
    /// <summary>
    /// ElementAtOrDefault accepts numbers outside the list, negative ones too, which end as an
    /// empty name and not as an exception.
    /// </summary>
    public string GetTrophyLeagueName(int league) => TrophyLeagueName?.ElementAtOrDefault(league) ?? "";
    public bool IsHeroGated(string heroId) => GatedHerosForZombieMode?.Contains(heroId) ?? false;

    /// <summary>The setting if it is positive, else the value from the match rules.</summary>
    static T PositiveOr<T>(T setting, T rule) where T : INumber<T> => setting > T.Zero ? setting : rule;

    /// <summary>
    /// The cast drops the fraction and doesn't round: 0.0015 seconds become 1 millisecond. A
    /// positive rule below one millisecond becomes 0.
    /// </summary>
    static int ToMilliseconds(double seconds) => (int)(1000 * seconds);

    public static ShopTab[] DefaultShopList() => [new ShopTab("Offer", "OFFER", 0)];
    /// <summary>
    /// Compares the tab's own index, not its position in the list, so reordering the list doesn't
    /// change the result.
    /// </summary>
    public ShopTab? GetShopTab(int index) => (ShopTabList ?? [.. DefaultShopList()]).Find(tab => tab.index == index);
    public ShopTab? GetShopTab(string type) => (ShopTabList ?? [.. DefaultShopList()]).Find(tab => tab.Type == type);
    /// <summary>
    /// Only an unlisted offer gets 1; a listed count is returned unchanged, even 0.
    /// </summary>
    public int GetRepeatableOfferCount(string id) => RepeatableOfferList?.Find(offer => offer.OfferId == id)?.Count ?? 1;

    public GameRegionConfig? GetGameRegion(string displayNameAbbr) => GameRegions?.Find(region => region.DisplayNameAbbr == displayNameAbbr);
    /// <summary>
    /// Falls back to the first region for an unknown id, so the result is null only if there are no
    /// regions. Callers that must know whether the id exists have to compare it with the result.
    /// </summary>
    public GameRegionConfig? GetGameRegionForId(int id) => GameRegions?.Find(region => region.Id == id) ?? GameRegions?.FirstOrDefault();
    /// <summary>
    /// Has no fallback, unlike the lookup by id: a country without a region of its own gives null.
    /// The comparison is case-sensitive.
    /// </summary>
    public GameRegionConfig? GetGameRegionForISOCode(string isoCode) => GameRegions?.Find(region => region.CountryCode == isoCode);

    public void SetPingRate(string displayNameAbbr, long pingRate)
    {
        // Updates the region object inside GameRegions, so later lookups see the new rate. An
        // abbreviation that isn't found is ignored.
        if (GetGameRegion(displayNameAbbr) is { } region)
            region.PingRate = pingRate;
    }

    /// <summary>The region of the server whose room codes begin with this prefix; the first region if there is none.</summary>
    public GameRegionConfig? GetGameRegionConfigWithPrefix(string prefix) =>
        GameRegions?.Find(region => region.HasServerWithPrefix(prefix)) ?? GameRegions?.FirstOrDefault();

    /// <summary>
    /// Works in two steps, region and then server. If no region claims the prefix, the first region
    /// is asked for a server with it; without regions, the result is null.
    /// </summary>
    public GameServerDetails? GetGameServerWithPrefix(string prefix) => GetGameRegionConfigWithPrefix(prefix)?.GetGameServerWithPrefix(prefix);
}
