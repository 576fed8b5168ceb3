using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>
/// Reveals the player's role before a match, or introduces the next round or game. The panel depends on the mode; header and closing animation are shared.
/// </summary>
public sealed class PlayerRoleInfoUI : PopUp
{
    const float kHeaderTime = 0.5f, kHiddenHeaderOffset = 260, kLateSpectatorTime = 5;
    /// <summary>Seconds after the panel has loaded until memory is cleaned up. The cleaning takes some frames, but nobody moves yet.</summary>
    const float kTidyDelay = 1;

    const string spectateRoleRevealAddress = "spectate_rolereveal";

    [Field] FadeGroup mMainPanelCanvasGrp = null!;
    [Field] Node m_halfViewHdr = null!, mValance = null!;
    [Field] Label mRoleHeaderTxt = null!;
    [Field] FadeGroup mRoleHeaderTxtCG = null!;
    [Field] Color CrewmatesHeadingColor, ImposterHeadingColor;

    Node? mCurrentActivateScreenGo;
    RoleReveal? mReveal;
    float mHeaderY;
    bool mIsClosingUI, mWasDevil;

    static GameManager Game => GameManager.GetInstance();
    static bool IsWatching => Game.GameData.GetCurrentGamePlayer() is { IsSpectator: true };

    static bool IsDevil => Game.GameData.GetMyPlayer() is { IsDevil: true };

    public override void OnSetup() => mHeaderY = m_halfViewHdr.Rect!.Position.Y;

    public override void OnPush(Data data)
    {
        PushFinished();
        InitialiseUI();
    }

    public override void OnPop()
    {
        ReleaseScreen();
        PopFinished();
    }

    protected override void OnDisabled()
    {
        ReturnToMap();
        QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.InGame);
        QZPopUpManager.Instance?.HideInAppNotification();
    }

    public void InitialiseUI()
    {
        mIsClosingUI = false;
        mWasDevil = IsDevil;
        QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.GameStart);
        QZGameAnalyticsDataHandler.LogUIScreenEventForNewPlayer(SubState.GameStart);
        mReveal = MatchFamilies.Of(Game.GameData.Mode)?.RoleReveal;
        mRoleHeaderTxtCG.Alpha = 0;
        mMainPanelCanvasGrp.Alpha = 1;
        m_halfViewHdr.Rect!.Position = m_halfViewHdr.Rect.Position with { Y = mHeaderY + kHiddenHeaderOffset };
        mValance.Active = mReveal is not { IsWholeScreen: true };
        InstantiateRoleRevealScreenWithAddressables();
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameUI;
        QZPopUpManager.Instance?.HideInAppNotification();
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
        if (mReveal != null) QZ_SoundManager.Instance.PlayTune(mReveal.Clip);
        // In a running match, the room may send no further status that would close the screen.
        if (IsWatching && CanCloseScreen()) Schedule(ForceFullyCloseRevealScreen, kLateSpectatorTime);
    }

    /// <summary>Plays the reveal again if the role has changed, for example because a devil has left and the player takes over.</summary>
    public void ShowNewRole()
    {
        if (IsDevil != mWasDevil) InitialiseUI();
    }

    public static bool CanCloseScreen() => Game.GameData.Game is { GameStatus: not GameStatus.MATCH_INIT };

    public void ForceFullyCloseRevealScreen() => CloseUI(Game.GameData.Game?.GameStatus ?? GameStatus.NONE);

    /// <summary>Fades the screen out and closes it. Further calls are ignored.</summary>
    public void CloseUI(GameStatus status)
    {
        if (mIsClosingUI) return;
        mIsClosingUI = true;
        // The garbage collector would otherwise cause longer pauses in the first minute of the round.
        App.Settle();
        ReturnToMap();
        var (fadeTime, delay) = mReveal?.Closing ?? (0.5f, 0.5f);
        HideHeader(fadeTime);
        if (!IsWatching && mCurrentActivateScreenGo.IsAlive()) mReveal?.FadeOut(mCurrentActivateScreenGo);
        mMainPanelCanvasGrp.FadeTo(0, fadeTime).After(delay).OnEnd(() =>
        {
            if (status != GameStatus.GAME_END) mReveal?.OnClosed();
            CloseDialog();
        });
    }

    /// <summary>Returns to the map of the match, unless a panel lies over it, such as that of a meeting.</summary>
    static void ReturnToMap()
    {
        if (!Game.IsHeldByPanel) Game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
    }

    public void CloseDialog()
    {
        UIManager.Instance.CloseTopScreenWithId(ScreenId.VoiceChatPermissionDialogId);
        UIManager.Instance.CloseScreen(ScreenId.RoleRevealScreenId);
    }

    public void HideHeader(float fadeOutTime)
    {
        mRoleHeaderTxtCG.FadeTo(0, fadeOutTime);
        m_halfViewHdr.Rect!.SlideTo(x: null, mHeaderY + kHiddenHeaderOffset, fadeOutTime).With(Ease.InBack);
    }

    /// <summary>Lets the header come down from above, then fades its text in.</summary>
    public void SetRoleHeader(bool isImposter)
    {
        SetHeaderTextForHalfBGView(isImposter);
        m_halfViewHdr.Rect!.SlideTo(x: null, mHeaderY, kHeaderTime).With(Ease.OutBack).OnEnd(() => mRoleHeaderTxtCG.FadeTo(1, kHeaderTime));
    }

    void SetHeaderTextForHalfBGView(bool isImposter)
    {
        var (words, isRed) = IsWatching ? (YOU_ARE_SPECTATOR.ToUpperInvariant(), false) : mReveal!.Header(Game.GameData.GetMyPlayer(), isImposter);
        mRoleHeaderTxt.Text = words;
        mRoleHeaderTxt.Color = isRed ? ImposterHeadingColor : CrewmatesHeadingColor;
    }

    void InstantiateRoleRevealScreenWithAddressables()
    {
        if (IsWatching && mReveal is not { IsWholeScreen: true })
            InstantiateScreenWithAddressables(spectateRoleRevealAddress,
                panel => panel.Get<SpectateModeRevealScreen>()?.ShowSpectateModeRevealScreen(SetRoleHeader));
        else if (mReveal is { } reveal) InstantiateScreenWithAddressables(reveal.Address, panel => reveal.Show(panel, this));
    }

    void InstantiateScreenWithAddressables(string address, Action<Node> callback) =>
        AssetDLCManager.InstantiateObject(address, mMainPanelCanvasGrp.Node, (status, made) => OnLoaded(status, made, callback));

    void OnLoaded(AssetDownloadStatus status, object? made, Action<Node> callback)
    {
        if (status != AssetDownloadStatus.SUCCESS || made is not Node panel) return;
        if (!this.IsAlive())
        {
            panel.Destroy();
            return;
        }
        ReleaseScreen();
        mCurrentActivateScreenGo = panel;
        panel.Index = 0; // drawn first, and so behind anything else in the group
        callback(panel);
        Schedule(App.Tidy, kTidyDelay);
    }

    void ReleaseScreen()
    {
        if (mCurrentActivateScreenGo.IsAlive()) mCurrentActivateScreenGo.Destroy();
        mCurrentActivateScreenGo = null;
    }
}
