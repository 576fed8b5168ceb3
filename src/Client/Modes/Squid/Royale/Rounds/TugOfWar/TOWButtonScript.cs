/*
 * Takes one button through a repeating cycle. InitAction binds it to a callback and a key and
 * leaves it hidden, then SetAns pops it up with an answer. A tap, the key or the timer of a wrong
 * answer hides it through ReSet and reports the outcome to the callback. The state is in ansStat:
 * at NONE the button ignores taps, and TOWIngameManagerScript may pick it for the next answer.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>A button of the tug of war: a green one pulls the rope, a red one costs time.</summary>
public sealed class TOWButtonScript : Component
{
    /// <summary>The answer that a button stands for. AUTO_CLOSE is reported when a wrong button disappears without a tap.</summary>
    public enum AnsStat { NONE, WRONG, CORRECT, AUTO_CLOSE }

    const float kPopTime = 0.2f, kRingTime = 0.3f, kRingScale = 2.2f;

    [Field] Button button = null!;
    [Field] Image btnImage = null!, imgRing = null!;
    [Field] Sprite sprRedButton = null!, sprGreenButton = null!;
    [Field] Sound mCorrectBtnClip = null!, mWrongBtnClip = null!;
    [Field] Label txtButtn = null!;
    [Field] KeyCap mCap = null!;

    Action<TOWButtonScript, AnsStat>? CallBack;
    string mKey = "";

    public AnsStat ansStat { get; private set; }

    /// <summary>
    /// Call this once per button, since each call adds another handler to Tapped.
    /// </summary>
    public void InitAction(Action<TOWButtonScript, AnsStat> callBack, string key)
    {
        CallBack = callBack;
        mKey = key;
        mCap.Key = key;
        button.Tapped += ButtonOnTap;
        ReSet();
    }

    protected override void OnFrame()
    {
        bool isRoundInFront = GameManager.GetInstance().PlayerCanvasMode == PlayerCanvasMode.eInGameMap;
        if (ansStat != AnsStat.NONE && isRoundInFront && GameKeys.WentDown(mKey)) ButtonOnTap();
    }

    /// <param name="hidesAfter">Seconds until a wrong button disappears by itself.</param>
    public void SetAns(AnsStat stat, float hidesAfter = 0)
    {
        ansStat = stat;
        button.Interactable = true;
        // A timer left from an earlier wrong answer would otherwise hide the new one too soon.
        Unschedule(HideWrongButton);
        if (stat == AnsStat.WRONG) Schedule(HideWrongButton, hidesAfter);
        btnImage.Sprite = stat == AnsStat.WRONG ? sprRedButton : sprGreenButton;
        txtButtn.Text = "";
        SetButtonScale(0);
        button.Node.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
    }

    public void ReSet()
    {
        ansStat = AnsStat.NONE;
        Unschedule(HideWrongButton);
        button.Interactable = false;
        SetButtonScale(0);
        imgRing.Alpha = 0;
    }

    /// <summary>Shows the seconds until the player gets new buttons.</summary>
    public void ShowPenalty(string seconds)
    {
        SetButtonScale(1);
        txtButtn.Text = seconds;
    }

    public void ButtonOnTap()
    {
        if (ansStat == AnsStat.NONE) return;
        // ReSet clears ansStat, so the answer is kept for the callback. Resetting first also means
        // that the callback finds the button free.
        var stat = ansStat;
        bool isCorrect = stat == AnsStat.CORRECT;
        ReSet();
        QZ_SoundManager.Instance.PlayAudioClip(isCorrect ? mCorrectBtnClip : mWrongBtnClip);
        if (isCorrect)
        {
            imgRing.Alpha = 1;
            imgRing.Node.Scale = Vector2.One;
            imgRing.Node.ScaleTo(kRingScale, kRingScale, kRingTime);
            imgRing.FadeTo(0, kRingTime);
        }
        CallBack?.Invoke(this, stat);
    }

    void HideWrongButton()
    {
        ReSet();
        CallBack?.Invoke(this, AnsStat.AUTO_CLOSE);
    }

    /// <summary>
    /// Stops a running pop-up first, which would otherwise go on changing the scale set here.
    /// </summary>
    void SetButtonScale(float fScale)
    {
        Tween.StopAll(button.Node);
        button.Node.Scale = new(fScale);
    }
}
