using System.Collections;
using Protocol.Rooms;
using Quorrels.UI.Screens;

namespace Client;

/// <summary>Loading screen for scenes. Shows the map, a progress bar, the player's hero and tips.</summary>
public sealed class SceneLoadingScreen : PopUp
{
    const float kDotTime = 0.5f, kStarTurnTime = 2, kTipFade = 0.5f, kTipTime = 4.5f, kTipPause = 1, kFollowRate = 4;

    /// <summary>Seconds for which loading waits so that the player can read the rules.</summary>
    const float kRulesTime = 1.5f;

    const string kHeroSubject = LoadingTexts.kHeroes, kShooterSubject = "LOADING_SHOOTER";

    static readonly Dictionary<GameMap, (string Picture, string Name)> sMaps = new()
    {
        [GameMap.MANSION] = ("loading_mystery", "Mansion"),
        [GameMap.PRISON] = ("loading_cops", "Prison"),
        [GameMap.SQUID_ROYALE] = ("loading_squid", "The Playground"),
        [GameMap.SQUID_ISLAND] = ("loading_island", "Playground Island"),
        [GameMap.DEVIL_PLAYGROUND] = ("loading_party", "Pool Party"),
        [GameMap.PUMBLE_WAR] = ("loading_rumble", "Market Square"),
        [GameMap.RUMBLE_CITY] = ("loading_rumble", "Rug City"),
        [GameMap.MUMBAI_MAP] = ("loading_duo", "Mumbai Harbor"),
        [GameMap.MUMBAI_BR] = ("loading_royale", "Mumbai"),
        [GameMap.DELHI_BR] = ("loading_royale", "Delhi"),
        [GameMap.FTUE_MAP] = ("loading_practice", "Practice Lane"),
        [GameMap.ZOMBIE_MAP] = ("loading_zombie", "The Attic"),
    };

    static readonly string[] ftueTips =
    [
        "Win games and open up those daily crates!",
        "There's always new offers coming up in the shop!",
    ];

    static readonly string[] tryLobbyTips =
    [
        "Wanted to change your controls? Click on edit controls on settings",
        "Did you know you could enable auto-aim vision from settings!",
        "There's always new offers coming up in the shop!",
    ];

    static readonly string[] gameTips =
    [
        "Win games and open up those daily crates!",
        "You can upgrade your hero to get stronger!",
        "Always use power-ups when in danger",
        "Wanted to change your controls? Click on edit controls on settings",
        "Did you know that you could hide in the grass and heal some health",
        "Send players friend invites at the end of a game",
    ];

    [Field] Label txtLoading = null!;
    [Field] Label? loadingAnim;
    [Field] Node loadingStar = null!;
    [Field] Label txtTips = null!;
    [Field] FadeGroup cgTips = null!;
    [Field] Skeleton mPlayerAvatarSpine = null!;
    [Field] string animeName = "walk";
    [Field] EventTutorialView eventTutorialView = null!;
    [Field] Image mPicture = null!;
    [Field] Slider mBar = null!;
    [Field] Label mPercent = null!;
    [Field] Node mRunners = null!;
    [Field] Node mTitle = null!;
    [Field] Label mTitleText = null!;
    [Field] Label mModeText = null!;

    GameMap _currentGameMap;
    int iLastTipIndex = -1;
    double mRulesEnd;

    /// <summary>True if the screen names the map that is loading.</summary>
    public bool ShowsMapName => mTitle.Active;

    /// <summary>True while the rules are shown and the player hasn't had time to read them yet.</summary>
    public bool HasRulesToRead => eventTutorialView.Node.Active && Clock.AppNow < mRulesEnd;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>The image of a map, or null if it has none.</summary>
    public static Sprite? ImageOf(GameMap map) => sMaps.TryGetValue(map, out var info) ? Content.Get<Sprite>(info.Picture) : null;

    /// <summary>The name of a map in capitals, or empty if it has none.</summary>
    public static string NameOf(GameMap map) => sMaps.TryGetValue(map, out var info) ? ScriptLocalization.Get(info.Name).ToUpperInvariant() : "";

    /// <param name="map">The map that is loading, or NONE if that isn't known yet.</param>
    public static void Open(GameMap map) => UIManager.Instance.QueuePush(ScreenId.LoadingSceneUIScreenId, new() { ["currentMap"] = map });

    public override void OnPush(Data data)
    {
        mRunners.Active = false;
        data.TryGet("currentMap", out _currentGameMap);
        PushFinished();
        UIManager.PreloadScreens(MatchFamilies.Current?.ScreensInMatch ?? []);
        InitializeUI();
    }

    /// <summary>Updates the map, which may not have been known when the screen opened.</summary>
    public override void OnRefresh(Data data)
    {
        if (!data.TryGet("currentMap", out GameMap map) || map == GameMap.NONE || map == _currentGameMap) return;
        _currentGameMap = map;
        ShowMap();
    }

    public override void OnPop() => PopFinished();

    public void ClosedButtonOnTap() => UIManager.Instance.CloseScreen(ScreenId.LoadingSceneUIScreenId);

    /// <summary>
    /// Whether basic tips are enough: outside actor-component rooms, for spectators, and before the player's first win. Not used, since the tips depend on what
    /// is loading.
    /// </summary>
    public bool IsShowBasicTips() => Game.GameData.State == null || IsWatching || ProfileStats.Mine.GetTotalWins() < 1;

    static bool IsWatching => Game.GameData.State?.MyPlayer()?.IsSpectator() == true;

    /// <summary>Frees memory. That may freeze the game for a moment, which nobody notices when the loading screen closes.</summary>
    protected override void OnDestroyed() => App.Tidy();

    protected override void OnFrame()
    {
        // The real progress comes in jumps, so the bar follows it smoothly.
        float missing = QZUIManager.Instance.LoadProgress - mBar.Value;
        float step = MathF.Min(1, kFollowRate * Clock.Delta);
        mBar.SetSilently(mBar.Value + missing * step);
        mPercent.Text = $"{MathF.Round(mBar.Value * 100)}%";
        var bar = mBar.Rect.Box;
        mRunners.WorldPosition = mRunners.WorldPosition with { X = bar.X + bar.Width * mBar.Value };
    }

    void InitializeUI()
    {
        ShowMap();
        txtTips.Text = "";
        cgTips.Alpha = 0;
        Run(ShowDots());
        loadingStar.TurnTo(360, kStarTurnTime, wholeTurns: true).Loop(times: -1, LoopKind.Add).With(Ease.Linear).InAppTime();
        if (ShowEventTutorial()) return;
        ShowHero().Forget();
        Run(ShowTips());
    }

    /// <summary>Shows the rules before the player's first matches of battle royale, and returns whether it did.</summary>
    bool ShowEventTutorial()
    {
        // An event of the same mode that is played on another map has rules of its own.
        if (_currentGameMap != GameMap.MUMBAI_BR || MatchTraits.Current.RulesEvent is not { } eventId) return false;
        var royale = GameEventManager.GetInstance()?.GetEventDetails(eventId);
        if (royale is not { eventCustomData: { PopupDetails: { } popup, GameEventTutorial: not null } }) return false;
        if (Game.ProfileManager.LoadingTutorialCount >= popup.EventPopupShowCount) return false;
        eventTutorialView.Init(royale);
        mRulesEnd = Clock.AppNow + kRulesTime;
        Game.ProfileManager.LoadingTutorialCount++;
        return true;
    }

    /// <summary>Shows the player's hero, who walks along the progress bar.</summary>
    async Task ShowHero()
    {
        if (Game.CurrentHero?.HeroAvatar is not { } look) return;
        await AvatarManager.Instance.SetCharacterSkin(look.DefaultSkinName, mPlayerAvatarSpine, look.SkeletonId).For(this);
        if (mPlayerAvatarSpine.Data == null) return;
        mRunners.Active = true;
        mPlayerAvatarSpine.Play(track: 0, animeName, loop: true);
    }

    void ShowMap()
    {
        mTitle.Active = sMaps.ContainsKey(_currentGameMap);
        if (!mTitle.Active) return;
        mTitleText.Text = NameOf(_currentGameMap);
        // The zombie mode has no room, so the data may still be those of the last match.
        if (_currentGameMap == GameMap.ZOMBIE_MAP) mModeText.Text = "";
        else mModeText.Text = GameManager.GetMatchName(Game.GameEventId, Game.GameData.Mode, _currentGameMap).ToUpperInvariant();
        mModeText.Node.Parent!.Active = mModeText.Text != "";
        mPicture.Sprite = ImageOf(_currentGameMap);
    }

    IEnumerator ShowDots()
    {
        txtLoading.Text = QZ_UI_Screen_Strings.LOADING;
        for (int dots = 0; ; dots = (dots + 1) % 4)
        {
            if (loadingAnim != null) loadingAnim.Text = new string('.', dots);
            yield return Wait.AppSeconds(kDotTime);
        }
    }

    IEnumerator ShowTips()
    {
        while (true)
        {
            // The map may be known by now.
            var tips = Tips();
            int next = App.Random.Next(tips.Length);
            if (next == iLastTipIndex) next = (next + 1) % tips.Length;
            iLastTipIndex = next;
            txtTips.Text = $"{ScriptLocalization.Get("TIP")}: {ScriptLocalization.Get(tips[next])}";
            yield return cgTips.FadeTo(1, kTipFade);
            yield return Wait.AppSeconds(kTipTime);
            yield return cgTips.FadeTo(0, kTipFade);
            yield return Wait.AppSeconds(kTipPause);
        }
    }

    string[] Tips() => [.. TipsForMap(), .. LoadingTexts.About(LoadingTexts.kAnything), .. LoadingTexts.About(SubjectOfTexts())];

    /// <summary>Tips for what is loading. Those about shooting are only included if it may be a shooter match.</summary>
    string[] TipsForMap()
    {
        bool isMapUnknown = _currentGameMap == GameMap.NONE;
        bool mayBeShooter = isMapUnknown || SubjectOfTexts() == kShooterSubject;
        if (IsWatching || !mayBeShooter) return ftueTips;
        if (Game.IsTryHeroTutorial) return tryLobbyTips;
        if (Game.IsPWTutorial) return ftueTips;
        return Game.GameData.State != null ? gameTips : tryLobbyTips;
    }

    string SubjectOfTexts() => _currentGameMap switch
    {
        GameMap.NONE => kHeroSubject,
        GameMap.MANSION or GameMap.PRISON => "LOADING_DEVIL",
        GameMap.SQUID_ROYALE or GameMap.SQUID_ISLAND => "LOADING_YARD",
        GameMap.DEVIL_PLAYGROUND => "LOADING_PARTY",
        _ => kShooterSubject,
    };
}
