using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows messages, the countdown before a round, and the emote button.</summary>
public sealed class SRInGameManager : Component
{
    const float kSlideTime = 0.5f, kHiddenY = -220, kRingTime = 0.6f;

    [Field] Sound mCountClip = null!, mTickClip = null!;
    [Field] QZEmoteParentBtn mEmoteButton = null!;
    [Field] Sprite sprite3 = null!, sprite2 = null!, sprite1 = null!, spriteGo = null!;
    [Field] Node mCountdown = null!;
    [Field] Image mReadyToGoBg = null!, mDial = null!;

    /// <summary>A dark dial behind the white numbers, which would be hard to read on the light one.</summary>
    [Field] Node mDarkFace = null!;
    [Field] Node imgObjectiveBg = null!;
    [Field] Label txtObjective = null!;

    Routine? mMessage;
    Vector2 mMessagePosition;

    /// <summary>The number that the countdown shows; -1 while it shows none.</summary>
    int mShownNumber = -1;

    public static SRInGameManager? Instance { get; private set; }

    /// <summary>True while a message is shown.</summary>
    public bool IsSpeaking => imgObjectiveBg.Active;

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();
    static bool CanEmote => Game.GetMySRPlayerController() is { m_canEmote: true };

    protected override void OnCreated()
    {
        Instance = this;
        ShowOrHideCountDown(isShown: false);
        imgObjectiveBg.Active = false;
    }

    protected override void OnFirstFrame()
    {
        mMessagePosition = imgObjectiveBg.Rect!.Position;
        mEmoteButton.InitializeButton(() => QZPopUpManager.Instance?.ShowEmoteWheel());
        EnableEmoteButton(CanEmote);
    }

    protected override void OnEnabled() => GameActionManager.PlayerGameActions.OnPlayerStateChanged += OnPlayerStateChanged;
    protected override void OnDisabled() => GameActionManager.PlayerGameActions.OnPlayerStateChanged -= OnPlayerStateChanged;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnFrame()
    {
        bool letsEmote = SquidRound.Current?.LetsEmote ?? true;
        mEmoteButton.Node.Active = letsEmote && Me is { IsSpectator: false, IsEliminatedFromLastGame: false };
        ShowReadyToGo();
    }

    void OnPlayerStateChanged(PlayerState state) => EnableEmoteButton(CanEmote);

    void EnableEmoteButton(bool enabled) => mEmoteButton.EnableDisableInteraction(enabled);

    public static void DisableEmoteWheelIfOpen() => QZPopUpManager.Instance?.HideEmoteWheel();

    void ShowOrHideCountDown(bool isShown) => mCountdown.Active = isShown;

    /// <summary>Shows a message in place of the previous one.</summary>
    public void InitConsoleMessage(string sMsg, float showDelay, float hideDelay)
    {
        Stop(mMessage);
        mMessage = Run(Show(sMsg, showDelay, hideDelay));
    }

    public void HideConsoleMessage()
    {
        Stop(mMessage);
        imgObjectiveBg.Active = false;
    }

    /// <summary>Hides a message that is out of date, if it is still shown.</summary>
    public void Withdraw(string words)
    {
        if (IsSpeaking && txtObjective.Text == words) HideConsoleMessage();
    }

    /// <summary>Shows the most important rule of the round that is about to begin.</summary>
    public void ShowWelComeMSG()
    {
        if (Me is not { IsSpectator: false, IsAlive: true }) return;
        var round = SquidQueries.Now;
        string? islandRule = Game.Mode == GameMode.SQUID_ISLAND ? round?.IslandRule : null;
        string? rule = islandRule ?? round?.Rule;
        if (rule != null) InitConsoleMessage(SquidRound.WithPlaces(ScriptLocalization.Get(rule)), showDelay: 1, hideDelay: 5);
    }

    IEnumerator Show(string message, float showDelay, float hideDelay)
    {
        yield return Wait.Seconds(showDelay);
        txtObjective.Text = message;
        imgObjectiveBg.Active = true;
        imgObjectiveBg.Rect!.Position = mMessagePosition with { Y = kHiddenY };
        imgObjectiveBg.Rect.SlideTo(x: null, mMessagePosition.Y, kSlideTime);
        QZ_SoundManager.Instance.PlayUnlessHeard("Hint_Slide");
        yield return Wait.Seconds(hideDelay);
        yield return imgObjectiveBg.Rect.SlideTo(x: null, kHiddenY, kSlideTime);
        imgObjectiveBg.Active = false;
    }

    /// <summary>Counts down from 3 by the timer of the room, and lets the alarm clock ring when the round begins.</summary>
    void ShowReadyToGo()
    {
        if (Game.GameData.Game is not { } room || SquidRound.Current is not { CountsDown: true } round) return;
        if (Me is not { IsSpectator: false, IsEliminatedFromLastGame: false }) return;
        if (room.GameStatus == GameStatus.READY_TO_GO) CountDown(room, round);
        else if (mShownNumber > 0) EndCountDown(room, round);
    }

    void CountDown(Game room, SquidRound round)
    {
        int left = (int)MathF.Ceiling(room.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) ?? 0);
        if (left is < 1 or > 3 || left == mShownNumber) return;
        bool isFirstNumber = mShownNumber < 0;
        // The clip contains the whole countdown and the bell. Players who come late get a single tick instead.
        if (isFirstNumber) QZ_SoundManager.Instance.PlayAudioClip(left == 3 ? mCountClip : mTickClip);
        mShownNumber = left;
        var number = left switch
        {
            3 => sprite3,
            2 => sprite2,
            _ => sprite1,
        };
        ShowNumber(number, round);
    }

    /// <summary>Lets the alarm clock ring if the round has begun. Otherwise, only hides the countdown.</summary>
    void EndCountDown(Game room, SquidRound round)
    {
        mShownNumber = -1;
        if (room.GameStatus != GameStatus.IN_PROGRESS)
        {
            ShowOrHideCountDown(isShown: false);
            return;
        }
        ShowNumber(spriteGo, round);
        mDial.Node.Shake(strength: 14, kRingTime, swings: 16, turn: true);
        Schedule(() => ShowOrHideCountDown(isShown: false), kRingTime);
    }

    void ShowNumber(Sprite number, SquidRound round)
    {
        ShowOrHideCountDown(isShown: true);
        mCountdown.Rect!.Position = mCountdown.Rect.Position with { X = round.CountDownAside };
        mReadyToGoBg.Sprite = number;
        mReadyToGoBg.Color = round.CountDownColor;
        mDarkFace.Active = round.CountDownColor == Color.White;
        mReadyToGoBg.Node.Scale = new(1.4f);
        mReadyToGoBg.Node.ScaleTo(1, 1, 0.2f).With(Ease.OutBack);
    }
}
