using System.Collections;
using Protocol.Rooms;
using Quorrels.UI.Screens;

namespace Client;

/// <summary>Covers a change of scene with a walking hero and tips.</summary>
public sealed class SceneLoadingScreen : PopUp
{
    const float kDotTime = 0.5f, kStarTurn = 2, kTipFade = 0.5f, kTipTime = 4.5f, kTipPause = 1, kCatchUp = 4;
    /// <summary>With what the scene itself takes, shorter than the curtain that all players see.</summary>
    const float kRulesStand = 1.5f;
    const string kHeroes = LoadingJokes.kHeroes, kFights = "LOADING_SHOOTER";

    static readonly Dictionary<GameMap, (string Picture, string Name)> sPlaces = new()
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
    double mRulesReadAt;

    /// <summary>It tells where the way leads.</summary>
    public bool ShowsPlace => mTitle.Active;

    /// <summary>Until he closes them or has had time for them.</summary>
    public bool HasRulesToRead => eventTutorialView.Node.Active && Clock.AppNow < mRulesReadAt;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>None for a map without a picture of its own.</summary>
    public static Sprite? PictureOf(GameMap map) => sPlaces.TryGetValue(map, out var place) ? Content.Get<Sprite>(place.Picture) : null;

    /// <summary>In capitals; empty for a map without a name.</summary>
    public static string NameOf(GameMap map) => sPlaces.TryGetValue(map, out var place) ? ScriptLocalization.Get(place.Name).ToUpperInvariant() : "";

    /// <param name="map">Where it leads, if that is known yet.</param>
    public static void Open(GameMap map) => UIManager.Instance.QueuePush(ScreenId.LoadingSceneUIScreenId, new() { ["currentMap"] = map });

    public override void OnPush(Data data)
    {
        mRunners.Active = false;
        data.TryGet("currentMap", out _currentGameMap);
        PushFinished();
        UIManager.ReadAhead(MatchFamilies.Current?.ScreensInMatch ?? []);
        InitializeUI();
    }

    /// <summary>Whoever opened it may not have known yet where it leads.</summary>
    public override void OnRefresh(Data data)
    {
        if (!data.TryGet("currentMap", out GameMap map) || map == GameMap.NONE || map == _currentGameMap) return;
        _currentGameMap = map;
        ShowPlace();
    }

    public override void OnPop() => PopFinished();

    public void ClosedButtonOnTap() => UIManager.Instance.CloseScreen(ScreenId.LoadingSceneUIScreenId);

    public bool IsShowBasicTips() => Game.GameData.State == null || IsWatching || ProfileStats.Mine.GetTotalWins() < 1;

    static bool IsWatching => Game.GameData.State?.MyPlayer()?.IsSpectator() == true;

    /// <summary>However it goes away, this is the last moment in which nobody notices a lost frame.</summary>
    protected override void OnDestroyed() => App.Tidy();

    protected override void OnFrame()
    {
        // The real progress comes in leaps; the runners need the way in between.
        mBar.SetSilently(mBar.Value + (QZUIManager.Instance.LoadProgress - mBar.Value) * MathF.Min(1, kCatchUp * Clock.Delta));
        mPercent.Text = $"{MathF.Round(mBar.Value * 100)}%";
        var bar = mBar.Rect.Box;
        mRunners.WorldPosition = mRunners.WorldPosition with { X = bar.X + bar.Width * mBar.Value };
    }

    void InitializeUI()
    {
        ShowPlace();
        txtTips.Text = "";
        cgTips.Alpha = 0;
        Run(ShowDots());
        loadingStar.TurnTo(360, kStarTurn, wholeTurns: true).Loop(-1, LoopKind.Add).With(Ease.Linear).InAppTime();
        if (ShowEventTutorial()) return;
        ShowHero().Forget();
        Run(ShowTips());
    }

    /// <summary>The first battle royale begins with its rules. For whoever comes back into one this screen opens before it knows the map.</summary>
    bool ShowEventTutorial()
    {
        if (_currentGameMap != GameMap.MUMBAI_BR || MatchTraits.Current.RulesEvent is not { } eventId
            || GameEventManager.GetInstance()?.GetEventDetails(eventId)
                is not { eventCustomData: { PopupDetails: { } popup, GameEventTutorial: not null } } royale
            || Game.ProfileManager.LoadingTutorialCount >= popup.EventPopupShowCount) return false;
        eventTutorialView.Init(royale);
        mRulesReadAt = Clock.AppNow + kRulesStand;
        Game.ProfileManager.LoadingTutorialCount++;
        return true;
    }

    /// <summary>Without a hero the bar stays alone.</summary>
    async Task ShowHero()
    {
        if (Game.CurrentHero?.HeroAvatar is not { } look) return;
        await AvatarManager.Instance.SetCharacterSkin(look.DefaultSkinName, mPlayerAvatarSpine, look.SkeletonId).For(this);
        if (mPlayerAvatarSpine.Data == null) return;
        mRunners.Active = true;
        mPlayerAvatarSpine.Play(0, animeName, true);
    }

    void ShowPlace()
    {
        mTitle.Active = sPlaces.ContainsKey(_currentGameMap);
        if (!mTitle.Active) return;
        mTitleText.Text = NameOf(_currentGameMap);
        // what needs no room must not take the name of the last one
        mModeText.Text = _currentGameMap == GameMap.ZOMBIE_MAP ? ""
            : GameManager.GetMatchName(Game.GameEventId, Game.GameData.Mode, _currentGameMap).ToUpperInvariant();
        mModeText.Node.Parent!.Active = mModeText.Text != "";
        mPicture.Sprite = PictureOf(_currentGameMap);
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
            // by now it may be known where this leads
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

    string[] Tips() => [.. Advice(), .. LoadingJokes.About(LoadingJokes.kAnything), .. LoadingJokes.About(JokesAbout())];

    /// <summary>How to aim and to heal helps nobody on his way to another kind of game.</summary>
    string[] Advice() =>
        IsWatching || JokesAbout() is not (kHeroes or kFights) ? ftueTips
        : Game.IsTryHeroTutorial ? tryLobbyTips
        : Game.IsPWTutorial ? ftueTips
        : Game.GameData.State != null ? gameTips
        : tryLobbyTips;

    string JokesAbout() => _currentGameMap switch
    {
        GameMap.NONE => kHeroes,
        GameMap.MANSION or GameMap.PRISON => "LOADING_DEVIL",
        GameMap.SQUID_ROYALE or GameMap.SQUID_ISLAND => "LOADING_YARD",
        GameMap.DEVIL_PLAYGROUND => "LOADING_PARTY",
        _ => kFights,
    };
}
