/*
 * Plays one made-up ad and reports its result through a callback passed in the push data. OnPush
 * picks the ad and sets the end time, OnFrame counts down to it, and the close button ends it
 * early. Both ways go through Finish, and the pending callback doubles as the sign that the ad is
 * still running.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>Full-screen video ad: a few seconds of advertising for a made-up product.</summary>
public sealed class ClipScreen : PopUp
{
    const float kDuration = 5, kTextDelay = 1.4f, kRaysTurnTime = 14, kHopHeight = 40, kHopTime = 0.5f;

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

    /// <summary>
    /// Static, so the next ad follows on from the last one even if the screen is created anew.
    /// </summary>
    static int sNextAd;

    Action<AdStatus>? mCallback;
    double mEnd;

    /// <param name="ended">Called once, with <c>SUCCESS</c> if the ad was watched to its end and <c>SKIPPED</c> if it was closed before.</param>
    public static void Open(Action<AdStatus> ended, Action shown) =>
        UIManager.Instance.QueuePush(ScreenId.ClipScreenId, new() { ["callback"] = ended }, callback: _ => shown());

    public override void OnSetup() => mClose.Tapped += () => Finish(AdStatus.SKIPPED);

    public override void OnPush(Data data)
    {
        PushFinished();
        mCallback = data.TryGet("callback", out Action<AdStatus>? callback) ? callback : null;
        // Stores the end as a point in time, so the countdown doesn't depend on the frame rate.
        mEnd = Clock.AppNow + kDuration;
        // Cycles through the pictures: with three, the indexes run 0, 1, 2, 0. The text keys count
        // from 1, so index 0 uses CLIP_TITLE_1, and each picture needs its own title and text.
        int index = sNextAd % mThings.Count;
        sNextAd++;
        mThing.Sprite = mThings[index];
        mTitle.Text = ScriptLocalization.Get($"CLIP_TITLE_{index + 1}");
        mText.Text = ScriptLocalization.Get($"CLIP_TEXT_{index + 1}");
        mTextPlate.Active = false;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.DogeReveal);
        mThing.Node.Scale = Vector2.Zero;
        mThing.Node.ScaleTo(1, 1, 0.5f).With(Ease.OutBack);
        // Linear easing keeps the speed even where one turn passes into the next.
        mRays.TurnTo(360, kRaysTurnTime, wholeTurns: true).With(Ease.Linear).Loop(times: -1);
        mPresenter.JumpTo(mPresenter.Position, kHopHeight, jumps: 1, kHopTime).Loop(times: -1);
        Schedule(ShowText, kTextDelay);
    }

    public override void OnPop() => PopFinished();

    protected override void OnFrame()
    {
        if (mCallback is null) return;
        float left = (float)(mEnd - Clock.AppNow);
        mProgress.SetSilently(1 - left / kDuration);
        // Rounds up, so 2.3 seconds left shows 3, and the last frame shows 1 rather than 0. The
        // bar fills the other way: with 2 of 5 seconds left it stands at 0.6.
        mSeconds.Text = $"{MathF.Max(1, MathF.Ceiling(left)):0}";
        if (left <= 0) Finish(AdStatus.SUCCESS);
    }

    /// <summary>
    /// Answers the caller if the screen goes away without Finish. After Finish the callback is
    /// null, so nothing is reported twice.
    /// </summary>
    protected override void OnDestroyed() => mCallback?.Invoke(AdStatus.SKIPPED);

    void ShowText()
    {
        mTextPlate.Active = true;
        mTextPlate.Scale = new(2, 2);
        mTextPlate.ScaleTo(1, 1, 0.3f).With(Ease.OutBounce);
        QZ_SoundManager.Instance.PlayBeside("Crown_Lands");
    }

    /// <summary>Closes the screen and reports the result. Clears the callback first, because closing would report a skipped ad.</summary>
    void Finish(AdStatus status)
    {
        if (mCallback is not { } callback) return;
        mCallback = null;
        UIManager.Instance.CloseScreen(id, playAnimation: false);
        callback(status);
    }
}
