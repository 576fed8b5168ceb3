using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>
/// Reveals the local player's role in murder mystery and hide-and-seek. Devils in murder mystery see only the devils, everybody else sees all players.
/// </summary>
public sealed class QZRoleRevealMMScreen : Component
{
    const float kAloneTime = 2.5f, kNextPlayerDelay = 0.1f, kFadeInTime = 0.1f, kShadowRiseTime = 0.4f;
    const int kFlashes = 4, kMovedDevils = 2;

    /// <summary>The neighbours of each place in the first row. They run away if a devil is revealed there.</summary>
    static readonly int[][] sNeighbours = [[1, 2], [0, 3], [0, 4], [1, 5], [2, 6], [3], [4]];

    static int FirstRowLength => sNeighbours.Length;

    /// <summary>The places in the middle and on the right, whose players run to the right.</summary>
    static readonly HashSet<int> mRightPlayersIndex = [0, 2, 4, 6, 8, 10];

    [Field] FadeGroup CrewmatesPanel = null!, ImpostersPanel = null!;
    [Field] Image mBgImage = null!;

    /// <summary>Decoration of the mansion, hidden in the prison.</summary>
    [Field] Node mMansionEnvironment = null!;
    [Field] Sprite mMurderMysteryBg = null!, mPrisonMapBg = null!;
    [Field] QZRevealCrewCharacters mCrew = null!;
    [Field] List<QZ_ImposterReveal> mImposters = [];
    [Field] Label mPlayerGoalTxt = null!;
    [Field] Node mGoalBoard = null!;
    /// <summary>A shadow on the wall behind the players.</summary>
    [Field] Node mShadow = null!;

    /// <summary>Shows the header with the player's role. Called with true for a devil.</summary>
    Action<bool>? OnShowHeaderDetail;

    FadeGroup? mCurrentShownCharacterPanel;
    List<Player> mAllPlayers = [];
    Player? mMyPlayer;

    static GameData Data => GameManager.GetInstance().GameData;

    public void ShowMMorHSRoleRevealScreen(Action<bool>? onShowHeaderDetail)
    {
        OnShowHeaderDetail = onShowHeaderDetail;
        mAllPlayers = Data.Game?.Players ?? [];
        mMyPlayer = Data.GetMyPlayer();
        SetBgEnvironment(Data.Map);
        ShowPlayersInUI();
    }

    void SetBgEnvironment(GameMap mCurrentMap)
    {
        bool isPrison = mCurrentMap == GameMap.PRISON;
        mBgImage.Sprite = isPrison ? mPrisonMapBg : mMurderMysteryBg;
        mMansionEnvironment.Active = !isPrison;
    }

    public void FadeOutPanel(float fDelay) => mCurrentShownCharacterPanel?.FadeTo(0, time: 1).After(fDelay);

    void ShowPlayersInUI()
    {
        if (mMyPlayer == null) return;
        var panel = SetCurrentActivePanel();
        panel.Alpha = 0;
        mShadow.Active = false;
        bool seesOnlyDevils = panel == ImpostersPanel;
        if (seesOnlyDevils) ShowHeader(isDevil: true);
        panel.FadeTo(1, kFadeInTime).OnEnd(seesOnlyDevils ? ShowHumanFaceOfDevils : InstantiateCrewMates);
    }

    void ShowHeader(bool isDevil) => OnShowHeaderDetail?.Invoke(isDevil);

    /// <summary>Chooses the panel. Devils whose role is secret see only each other, and everybody else sees all players.</summary>
    FadeGroup SetCurrentActivePanel()
    {
        bool seesOnlyDevils = mMyPlayer!.IsDevil && Data.Mode != GameMode.HIDE_N_SEEK;
        ImpostersPanel.Node.Active = seesOnlyDevils;
        CrewmatesPanel.Node.Active = !seesOnlyDevils;
        mCurrentShownCharacterPanel = seesOnlyDevils ? ImpostersPanel : CrewmatesPanel;
        return mCurrentShownCharacterPanel;
    }

    void InstantiateCrewMates()
    {
        if (Data.Mode == GameMode.HIDE_N_SEEK) ShowHideAndSeekRoleRevealAnim();
        else Run(PlayCrewmatesAnimation(MeFirst(mAllPlayers)));
    }

    List<Player> MeFirst(List<Player> players) => [.. players.OrderByDescending(player => player.IsMe)];

    /// <summary>Shows the local player alone in a spotlight, then the other players, and last the shadow of a devil, which rises on the wall.</summary>
    IEnumerator PlayCrewmatesAnimation(List<Player> players)
    {
        yield return Wait.FrameEnd;
        ShowHeader(isDevil: false);
        var places = mCrew.GetCharacters();
        for (int place = 0; place < Math.Min(players.Count, places.Count); place++)
        {
            float fadeTime = place == 0 ? 0.5f : 0.15f;
            bool isMe = players[place].IsMe;
            places[place].ShowHumanFace(players[place], "human_reveal", shouldShowSpotLight: isMe, onAnimCompleted: null, fadeTime, shouldShowName: true);
            QZ_SoundManager.Instance.PlayBeside(place == 0 ? "Spotlight_On" : "Player_Joined");
            yield return Wait.Seconds(place == 0 ? kAloneTime : kNextPlayerDelay);
        }
        var endPosition = mShadow.Position;
        mShadow.Position = endPosition with { Y = endPosition.Y - mShadow.Rect!.Size.Y };
        mShadow.Active = true;
        mShadow.MoveTo(x: null, endPosition.Y, kShadowRiseTime).With(Ease.OutBack);
    }

    void ShowHumanFaceOfDevils()
    {
        var devils = mAllPlayers.FindAll(player => player.IsDevil);
        mGoalBoard.Active = false;
        // Two devils leave the middle place free.
        var places = devils.Count == 2 ? mImposters.Skip(1).ToList() : mImposters;
        foreach (var place in mImposters) place.Node.Active = false;
        int shown = Math.Min(devils.Count, places.Count);
        for (int i = 0; i < shown; i++)
        {
            Action? whenLastIsShown = i == shown - 1 ? ShowPlayerRoleAndGoal : null;
            places[i].ShowImposter(devils[i], whenLastIsShown, "devil_reveal", "devil_idle");
        }
    }

    void ShowPlayerRoleAndGoal()
    {
        mPlayerGoalTxt.Text = QZ_UI_Screen_Strings.ELIMINATE_ALL_PUMBLE;
        mGoalBoard.Active = true;
        mGoalBoard.Scale = Vector2.Zero;
        mGoalBoard.ScaleTo(1, 1, time: 0.3f).With(Ease.OutBack);
    }

    void ShowHideAndSeekRoleRevealAnim()
    {
        var players = MeFirst(mAllPlayers);
        SetDevilsPositionInFirstRow(players);
        Run(PlayHideAndSeekRoleRevealAnim(players));
    }

    /// <summary>Moves up to two devils, but not the local player, into the first row, where they have neighbours who can run away.</summary>
    internal static void SetDevilsPositionInFirstRow(List<Player> players)
    {
        if (players.Count <= FirstRowLength) return;
        foreach (var devil in players.FindAll(player => player is { IsDevil: true, IsMe: false }).Take(kMovedDevils)) SwapDevilPos(devil, players);
    }

    /// <summary>Moves a devil to a random place of the first row. Despite the name, nobody swaps places: the players behind that place move back.</summary>
    static void SwapDevilPos(Player devil, List<Player> players)
    {
        // The first place belongs to the local player. The last place of the row isn't chosen, since the next devil could push this devil out of the row.
        players.Remove(devil);
        players.Insert(App.Random.Next(1, FirstRowLength - 1), devil);
    }

    /// <summary>
    /// Plays the reveal of hide-and-seek: a spotlight passes over some players, then the devils show themselves and their neighbours run away.
    /// </summary>
    IEnumerator PlayHideAndSeekRoleRevealAnim(List<Player> players)
    {
        var places = mCrew.GetCharacters();
        int count = Math.Min(players.Count, places.Count);
        for (int place = 0; place < count; place++)
        {
            places[place].ShowHumanFace(
                players[place], "idle_store", shouldShowSpotLight: false, onAnimCompleted: null, humanFaceFadeInTime: 0, shouldShowName: true);
            if (place == 0) yield return Wait.Seconds(1.5f);
            else yield return null;
        }
        yield return Wait.Seconds(0.5f);
        foreach (int place in QZ_UtilityClass.GenerateSequenceWithoutRepeation(count).Take(kFlashes))
        {
            places[place].FlashSpotLight(onAnimCompleted: null);
            yield return Wait.Seconds(0.5f);
        }
        ShowHeader(mMyPlayer!.IsDevil);
        yield return Wait.Seconds(0.75f);
        var devils = Enumerable.Range(0, count).Where(place => players[place].IsDevil).ToList();
        int revealed = 0;
        foreach (int place in devils) places[place].ShowImposterInHideAndSeek(players[place], () => revealed++);
        yield return Wait.Until(() => revealed == devils.Count);
        yield return ShowPlayerRunAnimOnDevilReveal(places, devils, count);
    }

    static int[] PlayerWhoWouldRun(int impIndex) => impIndex < FirstRowLength ? sNeighbours[impIndex] : [];

    static IEnumerator ShowPlayerRunAnimOnDevilReveal(List<QZ_ImposterReveal> places, List<int> devils, int count)
    {
        var pumbles = Enumerable.Range(0, count).Except(devils).ToHashSet();
        foreach (int place in pumbles) places[place].SetPlayerName(shouldShowName: false, isImposter: false, named: null);
        var runners = devils.SelectMany(PlayerWhoWouldRun).Distinct().Where(pumbles.Contains).ToList();
        foreach (int runner in runners)
        {
            // Runs in front of the others.
            places[runner].Node.Index = int.MaxValue;
            yield return Wait.Seconds(devils.Count > 1 ? 0.25f : 0.5f);
            places[runner].ShowRemoteThrowAndRunAnim(shouldRun: true, runRightSide: mRightPlayersIndex.Contains(runner), OnStartOfRunAnim: null);
        }
        // The others are only startled.
        foreach (int place in pumbles.Except(runners)) places[place].ShowRemoteThrowAndRunAnim(shouldRun: false, runRightSide: false, OnStartOfRunAnim: null);
    }
}
