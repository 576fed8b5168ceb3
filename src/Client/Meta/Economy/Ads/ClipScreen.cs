using QZ_MiniTasks;

namespace Client;

/// <summary>A few seconds of advertising for things that nobody needs.</summary>
public sealed class ClipScreen : PopUp
{
    const float kLength = 5, kTurns = 14, kHop = 40, kHopTime = 0.5f;

    [Field] Node mRays = null!;
    [Field] Node mPresenter = null!;
    [Field] Image mThing = null!;
    [Field] Label mTitle = null!;
    [Field] Label mText = null!;
    [Field] Node mTextPlate = null!;
    [Field] Label mSeconds = null!;
    [Field] Slider mProgress = null!;
    [Field] Button mClose = null!;
    [Field] List<Sprite> mThings = [];

    static int sNext;

    Action<AdStatus>? mCallback;
    double mEnd;

    /// <param name="ended">Called once: he has seen it to its end, or has left before.</param>
    public static void Open(Action<AdStatus> ended, Action shown) =>
        UIManager.Instance.QueuePush(ScreenId.ClipScreenId, new() { ["callback"] = ended }, callback: _ => shown());

    /// <summary>Who leaves early gets nothing, and has used up nothing.</summary>
    public override void OnSetup() => mClose.Tapped += () => Finish(AdStatus.SKIPPED);

    public override void OnPush(Data data)
    {
        PushFinished();
        mCallback = data.TryGet("callback", out Action<AdStatus>? callback) ? callback : null;
        mEnd = Clock.AppNow + kLength;
        int spot = sNext++ % mThings.Count;
        mThing.Sprite = mThings[spot];
        mTitle.Text = ScriptLocalization.Get($"CLIP_TITLE_{spot + 1}");
        mText.Text = ScriptLocalization.Get($"CLIP_TEXT_{spot + 1}");
        mTextPlate.Active = false;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.DogeReveal);
        mThing.Node.Scale = Vector2.Zero;
        mThing.Node.ScaleTo(1, 1, 0.5f).With(Ease.OutBack);
        mRays.TurnTo(360, kTurns, wholeTurns: true).With(Ease.Linear).Loop(-1);
        mPresenter.JumpTo(mPresenter.Position, kHop, 1, kHopTime).Loop(-1);
        Schedule(ShowText, 1.4f);
    }

    public override void OnPop() => PopFinished();

    protected override void OnFrame()
    {
        if (mCallback is null) return;
        float left = (float)(mEnd - Clock.AppNow);
        mProgress.SetSilently(1 - left / kLength);
        mSeconds.Text = $"{MathF.Max(1, MathF.Ceiling(left)):0}";
        if (left <= 0) Finish(AdStatus.SUCCESS);
    }

    protected override void OnDestroyed() => mCallback?.Invoke(AdStatus.SKIPPED);

    void ShowText()
    {
        mTextPlate.Active = true;
        mTextPlate.Scale = new(2, 2);
        mTextPlate.ScaleTo(1, 1, 0.3f).With(Ease.OutBounce);
        QZ_SoundManager.Instance.PlayBeside("Crown_Lands");
    }

    /// <summary>Closing ends this screen at once, which would count as skipped.</summary>
    void Finish(AdStatus status)
    {
        if (mCallback is not { } callback) return;
        mCallback = null;
        UIManager.Instance.CloseScreen(id, false);
        callback(status);
    }
}
