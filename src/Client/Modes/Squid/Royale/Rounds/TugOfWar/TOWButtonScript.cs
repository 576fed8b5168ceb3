using QZ_MiniTasks;

namespace Client;

/// <summary>One of the buttons of the rope: a green one pulls, a red one costs time.</summary>
public sealed class TOWButtonScript : Component
{
    /// <summary>Whoever leaves a wrong one alone hears AUTO_CLOSE when it goes.</summary>
    public enum AnsStat { NONE, WRONG, CORRECT, AUTO_CLOSE }

    const float kPopIn = 0.2f, kRing = 0.3f, kRingSize = 2.2f;

    [Field] Button button = null!;
    [Field] Image btnImage = null!, imgRing = null!;
    [Field] Sprite sprRedButton = null!, sprGreenButton = null!;
    [Field] Sound mCorrectBtnClip = null!, mWrongBtnClip = null!;
    [Field] Label txtButtn = null!;
    [Field] KeyCap mCap = null!;

    Action<TOWButtonScript, AnsStat>? CallBack;
    string mKey = "";

    public AnsStat ansStat { get; private set; }

    public void InitAction(Action<TOWButtonScript, AnsStat> callBack, string key)
    {
        (CallBack, mKey, mCap.Key) = (callBack, key, key);
        button.Tapped += ButtonOnTap;
        ReSet();
    }

    protected override void OnFrame()
    {
        if (ansStat != AnsStat.NONE && GameManager.GetInstance().PlayerCanvasMode == PlayerCanvasMode.eInGameMap && GameKeys.WentDown(mKey)) ButtonOnTap();
    }

    /// <param name="hidesAfter">A wrong one that nobody touches goes by itself.</param>
    public void SetAns(AnsStat stat, float hidesAfter = 0)
    {
        ansStat = stat;
        button.Interactable = true;
        Unschedule(HideWrongButton);
        if (stat == AnsStat.WRONG) Schedule(HideWrongButton, hidesAfter);
        btnImage.Sprite = stat == AnsStat.WRONG ? sprRedButton : sprGreenButton;
        txtButtn.Text = "";
        SetButtonScale(0);
        button.Node.ScaleTo(1, 1, kPopIn).With(Ease.OutBack);
    }

    public void ReSet()
    {
        ansStat = AnsStat.NONE;
        Unschedule(HideWrongButton);
        button.Interactable = false;
        SetButtonScale(0);
        imgRing.Alpha = 0;
    }

    /// <summary>Stays in sight and counts down until the next buttons come.</summary>
    public void ShowPenalty(string seconds)
    {
        SetButtonScale(1);
        txtButtn.Text = seconds;
    }

    public void ButtonOnTap()
    {
        if (ansStat == AnsStat.NONE) return;
        var stat = ansStat;
        bool isCorrect = stat == AnsStat.CORRECT;
        ReSet();
        QZ_SoundManager.Instance.PlayAudioClip(isCorrect ? mCorrectBtnClip : mWrongBtnClip);
        if (isCorrect)
        {
            imgRing.Alpha = 1;
            imgRing.Node.Scale = Vector2.One;
            imgRing.Node.ScaleTo(kRingSize, kRingSize, kRing);
            imgRing.FadeTo(0, kRing);
        }
        CallBack?.Invoke(this, stat);
    }

    void HideWrongButton()
    {
        ReSet();
        CallBack?.Invoke(this, AnsStat.AUTO_CLOSE);
    }

    void SetButtonScale(float fScale)
    {
        Tween.StopAll(button.Node);
        button.Node.Scale = new(fScale);
    }
}
