using PowerUpSlotSystem;
using Protocol.Rooms;

namespace Client;

/// <summary>
/// The power-up in my hand: it glows for what it holds, runs down while that works, and rests.
/// The room's timers say how long; without a room it counts for itself.
/// </summary>
public sealed class PowerUpButton : Component
{
    enum Phase { Idle, Holds, Works, Rests }

    const string kKey = "E";
    const string sDefaultText = "";
    const float kRestsOffline = 10, kFade = 1, kUnused = 0.5f;

    [Field] Button ActivatePowerUpBtn = null!;
    [Field] TDMPowerUpButtonController TdmPowerUpButtonController = null!;
    [Field] Image PowerUpBg = null!;
    [Field] Image PowerUpImg = null!;
    [Field] Image imgPowerFiller = null!;
    [Field] Label txtPowerCoolTime = null!;
    [Field] Image mPowerGlowEffect = null!;
    /// <summary>The background without a power-up, and with one.</summary>
    [Field] Sprite sprPowerUpImg = null!, mFilledBg = null!;
    [Field] Color DefaultPowerUpBtnColor = Color.White;
    [Field] PowerUpCollectScript? _powerUpCollect;
    readonly HeartCall mCall = new();
    Phase mPhase;
    string mType = "";
    float mLeft, mFull;
    int mShownSeconds;
    bool isPowerButtonVisiable;

    /// <summary>Without a room: it is used, works no longer, may be filled again.</summary>
    public Action? Used { get; set; }
    public Action? Ended { get; set; }
    public Action? Rested { get; set; }

    static bool IsOffline => MyPumbleWarsManager.Instance is { OfflineMode: true };
    static Actor? Me => GameManager.GetInstance().GameData.State.MyPlayer();

    public void InitializePowerUpButton()
    {
        if (isPowerButtonVisiable) return;
        Empty();
        HidePowerButton();
    }

    public void HidePowerButton() => Node.Active = isPowerButtonVisiable = false;

    /// <summary>A royale has pockets in its place.</summary>
    public void ShowPowerButton(bool shown)
    {
        if (IsOffline || !GameManager.GetInstance().IsBRGameMode()) Node.Active = isPowerButtonVisiable = shown;
    }

    /// <summary>Lights up for what has been picked up; without the glow it can't be pressed.</summary>
    public void SetPowerGlow(bool isShow, string type)
    {
        if (!isShow)
        {
            if (mPhase == Phase.Holds) Enter(Phase.Idle);
            return;
        }
        mType = type;
        Enter(Phase.Holds);
        Node.Punch(new(0.25f, 0.25f), 0.4f);
        // in a match the gift itself is heard
        if (IsOffline) QZ_MiniTasks.QZ_SoundManager.Instance.PlayBeside("Power_Taken");
        _powerUpCollect?.Show(type);
        _powerUpCollect?.PlayTokenCollectionAnimation(Rect.Box.Center, _powerUpCollect.ResetUI);
    }

    public void ActiveBombJoystic()
    {
        ActivatePowerUpBtn.Interactable = false;
        TdmPowerUpButtonController.ActivateAnalogueInput();
    }

    public void ActivatePowerUp()
    {
        if (mPhase != Phase.Holds || MyPumbleWarsManager.Instance?.MainPlayerInputController is not { } mine) return;
        if (!IsOffline)
        {
            if (mine.CanActivatePowerUp()) mine.SendPowerUpActivatedData();
            return;
        }
        // a lesson hears of a grenade from the stick that throws it
        if (mType == Powerup.GRENADE || PWTutorialGameManager.Instance is not { } lesson) return;
        ActivatePowerUpBtn.Interactable = false;
        lesson.isPowerupButtonTap = true;
        GameActionManager.OnBoardingAction.OnHealthPower?.Invoke();
        Used?.Invoke();
    }

    public void ReSetPowerUpButtonInfo(bool isMyPlayerDeath)
    {
        Empty();
        Node.Active = isPowerButtonVisiable && !isMyPlayerDeath;
    }

    public void SetPowerActiveTime()
    {
        mType = Me.GetPowerUp()?.powerUpType ?? mType;
        Enter(Phase.Works);
    }

    /// <summary>It may have begun while the game was away.</summary>
    public void SetPowerActiveTimeComingFromBg()
    {
        if (!IsOffline && Me.GetTimer(Ids.PLAYER_POWER_UP_TIMER) is not null) SetPowerActiveTime();
    }

    public void SetPowerCoolDownTime()
    {
        if (!IsOffline && !Me.IsPowerUpEquipped()) Enter(Phase.Rests);
    }

    public void SetFTUEPowerActiveTime(float fTimeLeft, float fTimeFull)
    {
        (mLeft, mFull) = (fTimeLeft, fTimeFull);
        Enter(Phase.Works);
    }

    public void SetTryPowerCoolDownTime()
    {
        mLeft = kRestsOffline;
        Enter(Phase.Rests);
    }

    public void TryHeroPowerTimerReset()
    {
        Enter(Phase.Idle);
        Rested?.Invoke();
    }

    /// <summary>Who comes back into a match still has what he held.</summary>
    public void InitPowerupButtonOnReconnect()
    {
        if (Me is not { } me || me.IsSpectator() || !me.IsPowerUpEquipped() || me.GetPowerUp() is not { powerUpType.Length: > 0 } held) return;
        ShowPowerButton(true);
        if (held.isActivated) SetPowerActiveTime();
        else SetPowerGlow(true, held.powerUpType);
    }

    protected override void OnCreated() => ActivatePowerUpBtn.Tapped += ActivatePowerUp;

    protected override void OnEnabled() => ShowStick();

    protected override void OnFrame()
    {
        switch (mPhase)
        {
            case Phase.Holds:
                mPowerGlowEffect.Alpha = 0.75f + 0.25f * (float)Math.Sin(Clock.Now * 6);
                if (mType == Powerup.HEALTH) mCall.Beat(PowerUpBg.Node, PowerUpImg.Node, mPowerGlowEffect.Node);
                if (ActivatePowerUpBtn.Interactable && GameKeys.WentDown(kKey)) ActivatePowerUp();
                break;
            case Phase.Works:
                Count(Ids.PLAYER_POWER_UP_TIMER);
                imgPowerFiller.Fill = mFull > 0 ? mLeft / mFull : 0;
                if (mLeft > 0 || !IsOffline) break;
                Ended?.Invoke();
                SetTryPowerCoolDownTime();
                break;
            case Phase.Rests:
                Count(Ids.PLAYER_POWER_UP_COOL_DOWN_TIMER);
                ShowSeconds((int)MathF.Ceiling(mLeft));
                if (mLeft <= 0) TryHeroPowerTimerReset();
                break;
        }
    }

    void Count(string timer)
    {
        if (IsOffline) mLeft = MathF.Max(0, mLeft - Clock.Delta);
        else (mLeft, mFull) = Me.GetTimer(timer) is { } told ? (told.TimeLeft / 1000f, told.TimeFull / 1000f) : (0, 0);
    }

    void Dress(string type)
    {
        if (PWPowerUpSkinnerConfig.Of(type) is not { } skin) return;
        PowerUpBg.Sprite = mFilledBg;
        PowerUpBg.Color = skin.PowerUpBtnColor;
        PowerUpImg.Sprite = Content.Get<Sprite>(skin.PowerUpIcon);
        mPowerGlowEffect.Color = PowerUpSkins.All.GlowOf(type) ?? skin.GlowColor;
    }

    /// <summary>As before the first power-up.</summary>
    void Empty()
    {
        Enter(Phase.Idle);
        Fade(PowerUpBg, kUnused, kFade);
        Fade(PowerUpImg, 0, 0);
    }

    void Enter(Phase phase)
    {
        mPhase = phase;
        bool isFilled = phase is Phase.Holds or Phase.Works;
        if (isFilled) Dress(mType);
        else (PowerUpBg.Sprite, PowerUpBg.Color) = (sprPowerUpImg, DefaultPowerUpBtnColor);
        Fade(PowerUpBg, 1, kFade);
        Fade(PowerUpImg, isFilled ? 1 : 0, kFade);
        mPowerGlowEffect.Node.Active = ActivatePowerUpBtn.Interactable = phase == Phase.Holds;
        imgPowerFiller.Node.Active = phase == Phase.Works;
        ShowSeconds(0);
        ShowStick();
    }

    static void Fade(Image image, float alpha, float seconds)
    {
        Tween.StopAll(image.Node);
        image.Node.Get<FadeGroup>()?.FadeTo(alpha, seconds);
    }

    void ShowStick()
    {
        if (mPhase == Phase.Holds && mType == Powerup.GRENADE) ActiveBombJoystic();
        else TdmPowerUpButtonController.DeActivateAnalogueInput();
    }

    void ShowSeconds(int seconds)
    {
        if (seconds != mShownSeconds) txtPowerCoolTime.Text = seconds > 0 ? $"{seconds}" : sDefaultText;
        mShownSeconds = seconds;
    }
}
