using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>Announces the prison map: it rises from a pop-up book, and robbers run away from it.</summary>
public sealed class ItemUnlockPopupView : PopUp
{
    const float kClosedBookScale = 0.2f, kOpenTime = 0.25f, kUnfoldTime = 0.3f, kPopTime = 0.2f, kRobberInterval = 0.15f, kRunTime = 0.4f;

    [Field] CustomButtonView m_posBtn = null!;
    [Field] Node mBook = null!;
    [Field] Node mPrison = null!;
    [Field] Node mPadlock = null!;

    /// <summary>The robbers, in the order in which they come out of the gate.</summary>
    [Field] List<Node> mRobbers = [];

    Action? onDismiss;

    /// <summary>True, so that no notification covers the announcement.</summary>
    public override bool HoldsNotifications => true;

    /// <summary>Data with which <see cref="GamePromotionsManager"/> opens the popup.</summary>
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
        mBook.Scale = new(1, kClosedBookScale);
        yield return mBook.ScaleTo(1, 1, kOpenTime);
        QZ_SoundManager.Instance.PlayAudioClip("Cage_Lift");
        yield return mPrison.ScaleTo(1, 1, kUnfoldTime).With(Ease.OutBack);
        QZ_SoundManager.Instance.PlayAudioClip("Lock_Open");
        yield return mPadlock.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
        QZ_SoundManager.Instance.PlayAudioClip("Police_Chirp");
        for (int i = 0; i < mRobbers.Count; i++)
        {
            // The gate is in the middle of the card.
            mRobbers[i].Position = new(0, places[i].Y);
            mRobbers[i].Active = true;
            mRobbers[i].MoveTo(places[i].X, y: null, kRunTime);
            yield return Wait.Seconds(kRobberInterval);
        }
        m_posBtn.Node.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
    }
}
