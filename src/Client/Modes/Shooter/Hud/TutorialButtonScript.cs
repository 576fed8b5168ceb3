using Protocol.Rooms;

namespace Client;

/// <summary>The small buttons at the edge of the match screen: settings, minimap and pings. The tutorial hides them.</summary>
public sealed class TutorialButtonScript : ActorCompListener
{
    const float kHintDelay = 5, kHintEnd = 25;

    [Field] Node mEditControllsAlert = null!;
    [Field] Label txtEditControllsAlert = null!;
    [Field] Button pingChatBtn = null!;
    [Field] Button settingsBtn = null!;
    [Field] Button mMiniMapButton = null!;
    [Field] Node mMiniMap = null!;
    [Field] FadeGroup canvasGroup = null!;
    [Field] Node rectVerticalButtons = null!;
    /// <summary>Vertical position of the buttons while the minimap is hidden.</summary>
    [Field] float fToPos;
    [Field] float fMovingTime = 0.3f;

    /// <summary>Vertical position of the buttons while the minimap is shown.</summary>
    float fFromPos;

    static GameManager Game => GameManager.GetInstance();
    static Actor? myActor => Game.GameData.State.MyPlayer();

    public void OnMiniMapButtonTapped()
    {
        bool shown = !mMiniMap.Active;
        mMiniMap.Active = shown;
        // The minimap appears once the buttons have made room for it.
        canvasGroup.Alpha = 0;
        if (shown) canvasGroup.FadeTo(1, 0.1f).After(fMovingTime);
        rectVerticalButtons.Rect!.SlideTo(x: null, shown ? fFromPos : fToPos, fMovingTime);
        UIManager.Instance.CloseScreen(ScreenId.PingSystemScreenId, playAnimation: false);
        InGameChatManagerScript.Instance?.Hide();
        InGameChatManagerScript.Instance?.MiniMapActive(shown);
        GameActionManager.MiniMapActions.OnMiniMapStats?.Invoke(shown);
    }

    public void SettingsButtonOnTap()
    {
        QZPopUpManager.Instance?.ShowSettingUIPopUp();
        HidemEditControllsAlert();
    }

    public void HidemEditControllsAlert()
    {
        Unschedule(HidemEditControllsAlert);
        mEditControllsAlert.Active = false;
    }

    public void PingChatButtonOnTap()
    {
        if (UIManager.Instance.GetScreen(ScreenId.PingSystemScreenId) is not null)
            UIManager.Instance.CloseScreen(ScreenId.PingSystemScreenId, playAnimation: false);
        else
            PingSystemScreen.Open(mMiniMap.Active);
    }

    protected override void OnFirstFrame()
    {
        fFromPos = rectVerticalButtons.Rect!.Position.Y;
        mEditControllsAlert.Scale = Vector2.Zero;
        txtEditControllsAlert.Term = "ALL_KEYS_HINT";
        bool isTutorial = Game.IsPWTutorial && !Game.IsTryHeroTutorial;
        settingsBtn.Node.Active = mMiniMapButton.Node.Active = !isTutorial;
        pingChatBtn.Node.Active = !Game.IsPWTutorial && Game.IsSquadBRGameMode() && !myActor.IsSpectator();
        // The minimap is hidden at first. This call shows it.
        if (!isTutorial) OnMiniMapButtonTapped();
        if (Game.IsTryHeroTutorial)
        {
            mEditControllsAlert.ScaleTo(1, 1, 0.3f).With(Ease.OutBack).After(kHintDelay);
            Schedule(HidemEditControllsAlert, kHintEnd);
        }
        settingsBtn.Tapped += SettingsButtonOnTap;
        pingChatBtn.Tapped += PingChatButtonOnTap;
        mMiniMapButton.Tapped += OnMiniMapButtonTapped;
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Type is not (Types.PLAYER_STATS or Types.LIVE) || myActor is not { } me || !e.Actor.IsMe()) return;
        // "IsLive" means that the number of lives is limited.
        bool canOnlyWatch = me.IsSpectator() || (Game.IsLive && me.GetNumberOfLives() < 1);
        if (canOnlyWatch) pingChatBtn.Node.Active = false;
    }
}
