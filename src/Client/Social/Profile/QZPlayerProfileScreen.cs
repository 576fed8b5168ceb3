/*
 * Runs the passport popup. Open queues it with a profile and an optional actor, and OnPush fills
 * it and starts the seal and paw animations. ShowPlayerProfileScreen sets up tabs, name, id and
 * buttons, and shows the data at hand through ShowRecord. For another player, FetchRecord then
 * asks the server, stores the answer in the profile's user and calls ShowRecord again if needed.
 * Statistics and league are read through Record, so they follow whichever data is newest.
 */
using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using Quorrels.UI.Screens;

namespace Client;

/// <summary>The profile of a player, drawn as a passport, with hero, name, league and statistics.</summary>
public sealed class QZPlayerProfileScreen : PopUp
{
    const int kMaxNameLength = 16;
    const float kCopiedTime = 1.5f, kStampStartScale = 1.5f, kStampTime = 0.18f, kStampInterval = 0.1f, kCountTime = 0.4f, kPawInterval = 0.06f;

    [Field] QZ_ToggleSwitchWithText m_toggleSwitch = null!;
    [Field] Node m_stateTabView = null!, m_HeroTabView = null!;
    [Field] Label m_headerTxt = null!;
    [Field] Node mMyNameHolder = null!;
    [Field] PlayerUserNameField m_playerNameInputField = null!;
    [Field] Node m_otherPlayerNameHolder = null!;
    [Field] Label m_otherPlayerName = null!;
    [Field] Button m_backBtn = null!, m_copyBtn = null!;
    [Field] QZPlayerProfileActionButtonsRow m_playerActionInfo = null!;
    [Field] Skeleton mHero = null!;
    [Field] Label m_playerIdTxt = null!;
    [Field] Node m_PlayerIdBg = null!;
    [Field] HeroScrollView m_HeroView = null!;
    [Field] Label m_matches = null!, m_wins = null!, m_kills = null!, m_deaths = null!;
    [Field] List<Node> mSeals = [], mPaws = [];
    [Field] Node mLeague = null!;
    [Field] TrophyLeagueScript trophyLeague = null!;
    [Field] Label mLeagueName = null!;
    [Field] string m_introAnime = "victory", m_idleAnime = "idle";
    [Field] float defaultScale = 1.5f;

    /// <summary>
    /// mIsHeroTab is the tab that the player chose. It isn't reset when another profile is shown,
    /// and ShowTab overrules it while the switch is hidden.
    /// </summary>
    bool mIsMyPlayer, mIsHeroTab;
    IPlayerProfileInfo? mIncomingInfo;
    Actor? actor;
    /// <summary>
    /// The id on display, or empty while it isn't known. The copy button takes it from here.
    /// </summary>
    string mId = "";

    static GameManager Game => GameManager.GetInstance();

    /// <summary>The player's data, as last fetched from the server or else as given by the caller.</summary>
    VLPlayerGame? Record
    {
        get
        {
            if (mIsMyPlayer) return VLSDKManager.CurrentPlayerGame;
            // The fetched data is stored in gameDetails, so it has to come before PlayerGame,
            // which is what the opening screen had.
            return mIncomingInfo?.UserInfo?.gameDetails ?? mIncomingInfo?.PlayerGame;
        }
    }

    /// <param name="actor">The player's actor, in an actor-component room.</param>
    public static void Open(IPlayerProfileInfo info, Actor? actor) =>
        UIManager.Instance.QueuePush(ScreenId.PlayerProfileScreenId, new() { ["data"] = info, ["actor"] = actor });

    public override void OnSetup()
    {
        m_backBtn.Tapped += ClosePlayerProfileScreen;
        m_copyBtn.Tapped += OnCopyIdTapped;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        // Has to be read before the profile is shown, because HeroToShow looks at the actor.
        data.TryGet("actor", out actor);
        ShowPlayerProfileScreen(data.Get<IPlayerProfileInfo>("data"));
        // Both coroutines start at once. WalkTheCat itself waits until the seals are done.
        Run(StampSeals());
        Run(WalkTheCat());
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled()
    {
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged += OnAvatarChanged;
        GameActionManager.FriendActions.OnFriendRemoved += OnFriendRemoved;
    }

    protected override void OnDisabled()
    {
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged -= OnAvatarChanged;
        GameActionManager.FriendActions.OnFriendRemoved -= OnFriendRemoved;
    }

    void OnFriendRemoved(string removedFriendId, bool didUserInitiate)
    {
        // Only the header is changed here. The action buttons listen to the same event themselves.
        if (removedFriendId == mIncomingInfo?.UserInfo?.playerId) m_headerTxt.Term = "PLAYER_PROFILE";
    }

    public void ShowPlayerProfileScreen(IPlayerProfileInfo? info)
    {
        if (info == null) return;
        mIncomingInfo = info;
        mIsMyPlayer = info.IsMyPlayer;
        // A player from a room comes without a user, but the name, the id, the buttons and the
        // fetch below all read UserInfo. It therefore has to be filled in first.
        if (!mIsMyPlayer && info.Player is { } player) info.SetUserInfo(UserOf(player));
        InitializeTabs();
        ShowName(info.UserInfo);
        string? shownId = mIsMyPlayer ? VLSDKManager.PlayerIdForDisplay : info.UserInfo?.shortId;
        ShowId(shownId ?? "");
        m_playerActionInfo.Node.Active = !mIsMyPlayer;
        if (!mIsMyPlayer) m_playerActionInfo.Init(info);
        ShowRecord();
        // The data at hand is already on screen while the server is asked. The pattern also rules
        // out a missing user and an empty id, for which nothing is fetched.
        if (!mIsMyPlayer && info.UserInfo is { playerId: { Length: > 0 } id }) FetchRecord(id);
    }

    /// <summary>
    /// Prefers the friend entry, since the header depends on the user's friend. Anyone else gets a
    /// minimal user with the room's id and name, no picture and no sign-in time.
    /// </summary>
    static VLUser UserOf(IPlayer player) => VLFriendManager.Instance.GetOstraFriendWithId(player.Id)
        ?? VLUser.GetUser(player.Id, player.Name(), picUrl: "", lastSigninTime: 0, OnlineStatus.InGame);

    void InitializeTabs()
    {
        string stats = ScriptLocalization.Get("STATS"), heroes = ScriptLocalization.Get("HEROES");
        bool isOnStats = !mIsHeroTab;
        // The switch moves without an animation only if it has no listener. The first call removes the listener of the previous profile.
        m_toggleSwitch.InitializeToggle(stats, heroes, onValueChanged: null, isOnStats);
        m_toggleSwitch.InitializeToggle(stats, heroes, OnTabSwitch, isOnStats);
    }

    void ShowName(VLUser? user)
    {
        string headerForOthers = user is { friend: not null } ? "FRIEND_PROFILE" : "PLAYER_PROFILE";
        m_headerTxt.Term = mIsMyPlayer ? "MY_PROFILE" : headerForOthers;
        mMyNameHolder.Active = mIsMyPlayer;
        m_otherPlayerNameHolder.Active = !mIsMyPlayer;
        if (mIsMyPlayer) m_playerNameInputField.InitializeUserNameField(errorText: null, kMaxNameLength);
        string name = user?.displayName ?? "";
        // A name of 20 characters is cut with a limit of 16 and gets two dots, while one of
        // exactly 16 stays whole. Escaping comes last, so that escape characters neither count
        // towards the length nor get cut apart.
        m_otherPlayerName.Text = Label.Escape(name.Length > kMaxNameLength ? Util.Cut(name, kMaxNameLength) + ".." : name);
    }

    void ShowId(string id)
    {
        mId = id;
        m_PlayerIdBg.Active = id != "";
        m_playerIdTxt.Text = $"{QZ_UI_Screen_Strings.ID} : {id}";
    }

    /// <summary>
    /// Fetches the player's data from the server, since the profile may have been opened with old data or with none. The purpose is always 0, since the server
    /// ignores it.
    /// </summary>
    void FetchRecord(string id) => VLSDKManager.Instance.DescribePlayers(VLConstants.ClientGameId, VLSDKManager.PlayerId, purpose: 0, [id], answer =>
    {
        // The answer may arrive after the popup has gone or has moved on to another profile.
        // Comparing the ids drops such late answers.
        if (!this.IsAlive() || mIncomingInfo?.UserInfo?.playerId != id) return;
        if (answer is not { IsSuccess: true, Response: { } players } || !players.TryGetValue(id, out var player)) return;
        // Has to be taken before gameDetails is replaced, because Record would then return the new
        // data. It is null if there was no data, and null differs from any number, so a first
        // record is always drawn. If 40 matches were shown, a fetched 40 changes nothing on
        // screen, while 41 redraws it.
        int? matchesShown = Record is { } shown ? new ProfileStats(shown).GetTotalMatchesPlayed() : null;
        // From here on, Record returns the new data.
        mIncomingInfo.UserInfo.gameDetails = player.Player.PlayerGame;
        if (mId == "") ShowId(player.Player.ShortId);
        int matchesPlayed = new ProfileStats(Record).GetTotalMatchesPlayed();
        // Showing the data again restarts the animations, so that is only done if the player has finished further matches, or if there was no data.
        if (matchesPlayed != matchesShown) ShowRecord();
    });

    void ShowRecord()
    {
        VLPlayerGame? record = Record;
        var stats = new ProfileStats(record);
        Count(m_matches, stats.GetTotalMatchesPlayed());
        Count(m_wins, stats.GetTotalWins());
        Count(m_kills, stats.GetKills());
        Count(m_deaths, stats.GetDeaths());
        // Without a record the figures still come from ProfileStats, but the league is hidden.
        mLeague.Active = record != null;
        trophyLeague.SetOrUpdateLeagueData(stats.GetTrophyLeague(), stats.GetTrophyLeagueDivision(), stats.GetTrophies(),
            stats.GetTrophyLeagueDivisionStartPoint(), stats.GetTrophyLeagueDivisionEndPoint());
        mLeagueName.Text = ScriptLocalization.Get(GameSettingsManager.ConfigDetails.GetTrophyLeagueName(stats.GetTrophyLeague())).ToUpperInvariant();
        // Has to be set before ShowTab, which reads it: without heroes the switch is hidden and
        // the statistics appear, even if the hero tab was chosen.
        m_toggleSwitch.Node.Active = Heroes().Count > 0;
        ShowTab();
        ShowHero().Forget();
    }

    /// <summary>
    /// Counts up from 0 to the value. The tween passes fractions, so each step is rounded to show
    /// whole numbers only.
    /// </summary>
    static void Count(Label text, int value) =>
        Tween.Value(text, 0, value, kCountTime, shown => text.Text = ((int)MathF.Round(shown)).ToString(CultureInfo.InvariantCulture));

    /// <summary>
    /// The player's own list holds the owned heroes of the current inventory. For others, an
    /// inventory is derived from their record and gives the unlocked heroes. The list is empty if
    /// the record, the hero manager or the inventory is missing.
    /// </summary>
    List<IPlayerHero> Heroes()
    {
        if (Record is not { } record || Game.HeroManager is not { } heroes) return [];
        if (mIsMyPlayer) return heroes.CurrentHeroInventory?.GetOwnedHeros() ?? [];
        return heroes.GetHeroInventory(record)?.GetUnlockedHeros() ?? [];
    }

    void OnTabSwitch(bool isOnStats)
    {
        bool isHeroTab = !isOnStats;
        // A report of the tab that is already open is ignored, which saves loading the hero list
        // again.
        if (isHeroTab == mIsHeroTab) return;
        mIsHeroTab = isHeroTab;
        ShowTab();
    }

    void ShowTab()
    {
        bool showsHeroes = mIsHeroTab && m_toggleSwitch.Node.Active;
        m_HeroTabView.Active = showsHeroes;
        m_stateTabView.Active = !showsHeroes;
        if (showsHeroes) m_HeroView.LoadScrollView(Heroes());
    }

    async Task ShowHero()
    {
        // Without a hero or its avatar, the skeleton is left as it is.
        if (HeroToShow() is not { HeroAvatar: not null } hero) return;
        await AvatarManager.Instance.ShowHero(hero, mHero, m_idleAnime, loop: true).For(this);
        // The hero's scale is taken relative to defaultScale: with 1.5 there, a HeroScale of 1.5
        // gives 1 and one of 3 gives 2.
        mHero.Node.Scale = new(hero.Configuration.HeroScale / defaultScale);
        if (mHero.Data?.Has(m_introAnime) != true) return;
        // The intro plays once and the idle animation is queued behind it. A skeleton without the
        // intro keeps the idle loop started above.
        mHero.Play(track: 0, m_introAnime, loop: false);
        mHero.Queue(track: 0, m_idleAnime, loop: true);
    }

    /// <summary>The hero to show. Other players have the hero that they play in the room or, outside of a room, the one in their data.</summary>
    IPlayerHero? HeroToShow()
    {
        if (mIsMyPlayer) return Game.CurrentHero;
        if (actor is { } played && Game.GetHeroConfig(player: null, played) is { } inRoom) return inRoom;
        if (mIncomingInfo?.Player is Player classic && Game.GetHeroConfig(classic, actor: null) is { } inClassic) return inClassic;
        // The avatar serves only when there is no record at all. If there is one, the hero is
        // built from it or stays null.
        return Record is { } record ? Game.HeroManager?.BuildPlayerHero(record) : mIncomingInfo?.PlayerAvatar?.GetPlayerHero();
    }

    IEnumerator StampSeals()
    {
        // All seals vanish first. Then each appears at 1.5 times its size and shrinks to 1 within
        // 0.18 s, while the next one starts after 0.1 s, so neighbouring stamps overlap.
        foreach (Node seal in mSeals) seal.Scale = new(0);
        foreach (Node seal in mSeals)
        {
            seal.Scale = new(kStampStartScale);
            seal.ScaleTo(1, 1, kStampTime).With(Ease.InQuad).OnEnd(() => QZ_SoundManager.Instance.PlayAudioClip("Card_Tap"));
            yield return Wait.AppSeconds(kStampInterval);
        }
    }

    /// <summary>Shows the paw prints of a cat that walks over the passport.</summary>
    IEnumerator WalkTheCat()
    {
        foreach (Node paw in mPaws) paw.Active = false;
        // Outlasts the seals: with 3 of them the wait is 0.18 + 3 × 0.1 = 0.48 s, while the last
        // stamp starts at 0.2 s and lands at 0.38 s.
        yield return Wait.AppSeconds(kStampTime + mSeals.Count * kStampInterval);
        foreach (Node paw in mPaws)
        {
            paw.Active = true;
            yield return Wait.AppSeconds(kPawInterval);
        }
    }

    void OnCopyIdTapped()
    {
        Device.Clipboard = mId;
        m_copyBtn.Term = "COPIED";
        // A second tap restarts the time, so that the timer of the first one can't turn the label
        // back too early.
        Unschedule(ResetCopyButton);
        Schedule(ResetCopyButton, kCopiedTime);
    }

    void ResetCopyButton() => m_copyBtn.Term = "COPY";

    void OnAvatarChanged()
    {
        // The event concerns the local player's avatar, so another player's profile ignores it.
        if (mIsMyPlayer) ShowHero().Forget();
    }

    public void ClosePlayerProfileScreen()
    {
        UIManager.Instance.CloseScreen(id);
        // The callback is raised only if the friend invite view is open at this point, after this
        // screen was told to close.
        if (UIManager.Instance.IsOpen(ScreenId.FriendInviteViewId)) QZ_GameEventHandler.Instance().OnPlayerProfileFriendInviteCallback?.Invoke();
    }
}
