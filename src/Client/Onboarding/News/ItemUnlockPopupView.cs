using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>A pop-up book: the prison stands up out of it, and its inmates are leaving.</summary>
public sealed class ItemUnlockPopupView : PopUp
{
    const float kFlat = 0.2f, kOpens = 0.25f, kUnfolds = 0.3f, kSprings = 0.2f, kBetweenRobbers = 0.15f, kRuns = 0.4f;

    [Field] CustomButtonView m_posBtn = null!;
    [Field] Node mBook = null!;
    [Field] Node mPrison = null!;
    [Field] Node mPadlock = null!;

    /// <summary>In the order in which they come out of the gate.</summary>
    [Field] List<Node> mRobbers = [];

    Action? onDismiss;

    /// <summary>It tells of a new place.</summary>
    public override bool WantsQuiet => true;

    /// <summary>For <see cref="GamePromotionsManager"/>.</summary>
    public static Data Promotion(GamePopupArgs args) => new() { ["id"] = ScreenId.MapUnlockedPopUpId, ["args"] = args };

    public override void OnPush(Data data)
    {
        PushFinished();
        var args = data.Get<GamePopupArgs>("args");
        onDismiss = args.onDismiss;
        m_posBtn.Init(args.posBtnText, AudioClipHandler.ClickPositive, () =>
        {
            args.onPosBtnClicked?.Invoke();
            Hide();
        });
        Run(Unfold());
    }

    public override void OnPop() => PopFinished();

    protected override void OnDisabled() => onDismiss?.Invoke();

    public static void Hide() => UIManager.Instance.CloseScreen(ScreenId.MapUnlockedPopUpId);

    IEnumerator Unfold()
    {
        var places = mRobbers.ConvertAll(robber => robber.Position);
        foreach (var robber in mRobbers) robber.Active = false;
        mPrison.Scale = new(1, 0);
        mPadlock.Scale = m_posBtn.Node.Scale = Vector2.Zero;
        mBook.Scale = new(1, kFlat);
        yield return mBook.ScaleTo(1, 1, kOpens);
        QZ_SoundManager.Instance.PlayAudioClip("Cage_Lift");
        yield return mPrison.ScaleTo(1, 1, kUnfolds).With(Ease.OutBack);
        QZ_SoundManager.Instance.PlayAudioClip("Lock_Open");
        yield return mPadlock.ScaleTo(1, 1, kSprings).With(Ease.OutBack);
        QZ_SoundManager.Instance.PlayAudioClip("Police_Chirp");
        for (int i = 0; i < mRobbers.Count; i++)
        {
            mRobbers[i].Position = new(0, places[i].Y);
            mRobbers[i].Active = true;
            mRobbers[i].MoveTo(places[i].X, null, kRuns);
            yield return Wait.Seconds(kBetweenRobbers);
        }
        m_posBtn.Node.ScaleTo(1, 1, kSprings).With(Ease.OutBack);
    }
}
