using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The message on a strip of paper, the countdown before a round, and the emote button.</summary>
public sealed class SRInGameManager : Component
{
    const float kSlide = 0.5f, kAway = -220, kRings = 0.6f;

    [Field] Sound mCountClip = null!, mTickClip = null!;
    [Field] QZEmoteParentBtn mEmoteButton = null!;
    [Field] Sprite sprite3 = null!, sprite2 = null!, sprite1 = null!, spriteGo = null!;
    [Field] Node mCountdown = null!;
    [Field] Image mReadyToGoBg = null!, mDial = null!;

    /// <summary>White numbers would be faint on the dial.</summary>
    [Field] Node mDarkFace = null!;
    [Field] Node imgObjectiveBg = null!;
    [Field] Label txtObjective = null!;

    Routine? mMessage;
    Vector2 mStands;
    int mShown = -1;

    public static SRInGameManager? Instance { get; private set; }

    /// <summary>Some words stand on the strip just now.</summary>
    public bool IsSpeaking => imgObjectiveBg.Active;

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();
    static bool CanEmote => Game.GetMySRPlayerController() is { m_canEmote: true };

    protected override void OnCreated()
    {
        Instance = this;
        ShowOrHideCountDown(false);
        imgObjectiveBg.Active = false;
    }

    protected override void OnFirstFrame()
    {
        mStands = imgObjectiveBg.Rect!.Position;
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
        mEmoteButton.Node.Active = Me is { IsSpectator: false, IsEliminatedFromLastGame: false } && SquidRound.Current is not { LetsEmote: false };
        ShowReadyToGo();
    }

    void OnPlayerStateChanged(PlayerState state) => EnableEmoteButton(CanEmote);

    void EnableEmoteButton(bool enabled) => mEmoteButton.EnableDisableInteraction(enabled);

    public static void DisableEmoteWheelIfOpen() => QZPopUpManager.Instance?.HideEmoteWheel();

    void ShowOrHideCountDown(bool isShown) => mCountdown.Active = isShown;

    /// <summary>The newest message counts.</summary>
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

    /// <summary>They are out of date, if they still stand there.</summary>
    public void Withdraw(string words)
    {
        if (IsSpeaking && txtObjective.Text == words) HideConsoleMessage();
    }

    /// <summary>What counts in the round that is about to begin.</summary>
    public void ShowWelComeMSG()
    {
        if (Me is not { IsSpectator: false, IsAlive: true }) return;
        var round = SquidQuestions.Now;
        string? rule = Game.Mode == GameMode.SQUID_ISLAND ? round?.IslandRule ?? round?.Rule : round?.Rule;
        if (rule != null) InitConsoleMessage(SquidRound.WithPlaces(ScriptLocalization.Get(rule)), 1, 5);
    }

    IEnumerator Show(string message, float showDelay, float hideDelay)
    {
        yield return Wait.Seconds(showDelay);
        txtObjective.Text = message;
        imgObjectiveBg.Active = true;
        imgObjectiveBg.Rect!.Position = mStands with { Y = kAway };
        imgObjectiveBg.Rect.SlideTo(null, mStands.Y, kSlide);
        QZ_SoundManager.Instance.PlayUnlessHeard("Hint_Slide");
        yield return Wait.Seconds(hideDelay);
        yield return imgObjectiveBg.Rect.SlideTo(null, kAway, kSlide);
        imgObjectiveBg.Active = false;
    }

    /// <summary>3, 2, 1 by the room's clock; the bell goes off when it begins.</summary>
    void ShowReadyToGo()
    {
        if (Game.GameData.Game is not { } room || Me is not { IsSpectator: false, IsEliminatedFromLastGame: false }
            || SquidRound.Current is not { CountsDown: true } round) return;
        if (room.GameStatus == GameStatus.READY_TO_GO)
        {
            int left = (int)MathF.Ceiling(room.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) ?? 0);
            if (left is < 1 or > 3 || left == mShown) return;
            // it counts by itself and ends with the bell; who comes late has missed its beginning
            if (mShown < 0) QZ_SoundManager.Instance.PlayAudioClip(left == 3 ? mCountClip : mTickClip);
            mShown = left;
            ShowNumber(left switch { 3 => sprite3, 2 => sprite2, _ => sprite1 }, round);
        }
        else if (mShown > 0)
        {
            mShown = -1;
            if (room.GameStatus != GameStatus.IN_PROGRESS)
            {
                ShowOrHideCountDown(false);
                return;
            }
            ShowNumber(spriteGo, round);
            mDial.Node.Shake(14, kRings, 16, 90, turn: true);
            Schedule(() => ShowOrHideCountDown(false), kRings);
        }
    }

    void ShowNumber(Sprite number, SquidRound round)
    {
        ShowOrHideCountDown(true);
        mCountdown.Rect!.Position = mCountdown.Rect.Position with { X = round.CountDownAside };
        mReadyToGoBg.Sprite = number;
        mReadyToGoBg.Color = round.CountDownColor;
        mDarkFace.Active = round.CountDownColor == Color.White;
        mReadyToGoBg.Node.Scale = new(1.4f);
        mReadyToGoBg.Node.ScaleTo(1, 1, 0.2f).With(Ease.OutBack);
    }
}
