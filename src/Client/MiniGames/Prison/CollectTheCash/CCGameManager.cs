using QZ_MiniTasks;

namespace JB_MiniTasks.CollectTheCash;

/// <summary>Six bundles into the bag, and none of the other things.</summary>
public sealed class CCGameManager : QZMiniTaskBaseDetails
{
    const int kTotalLockerItems = 8, kTotalCashBundles = 6, kSafePlace = 4;
    const float kArranged = 0.2f, kHintAfter = 2.5f, kHandAfter = 1, kHintMoves = 2, kExplodes = 0.35f, kExplosionSize = 2;

    [Field] StepLayout mUpperHLG = null!, mLowerHLG = null!;
    [Field] Template mCashBundlePrefab = null!, mTNTPrefab = null!;
    [Field] Node mStartPoint = null!, mEndPoint = null!, mMoveObject = null!, mExplosion = null!;
    [Field] Sound mCashBagFullClip = null!, mTntExplosionClip = null!, mInkSplashClip = null!;

    Routine? mHint, mDragTutorial;
    CCCashBundle? mTutorialCashBundle;

    public int TotalCashBundleInBag { get; private set; }
    public bool mCanDragItems { get; private set; }

    protected override void OnEnabled() => StartGame();

    protected override void OnDisabled()
    {
        ResetGame();
        Tween.StopAll(mExplosion);
        mExplosion.Active = false;
    }

    public void StopTutorial()
    {
        Stop(mHint);
        Stop(mDragTutorial);
        if (mTutorialCashBundle.IsAlive()) mTutorialCashBundle.HideHighlight();
        Tween.StopAll(mMoveObject);
        mMoveObject.Active = false;
    }

    public void IncrementCashBundleInBag()
    {
        if (++TotalCashBundleInBag < kTotalCashBundles) return;
        mCanDragItems = false;
        QZ_SoundManager.Instance.PlayAudioClip(mCashBagFullClip);
        Host.EndMiniTask(0.5f);
    }

    /// <summary>The wrong thing is in the bag: all begins anew.</summary>
    public void ShowInkSplash()
    {
        mCanDragItems = false;
        QZ_SoundManager.Instance.PlayAudioClip(mTntExplosionClip);
        QZ_SoundManager.Instance.PlayAudioClip(mInkSplashClip, true);
        ResetGame();
        mExplosion.Scale = default;
        mExplosion.Index = int.MaxValue;
        mExplosion.Active = true;
        mExplosion.ScaleTo(kExplosionSize, kExplosionSize, kExplodes).With(Ease.OutBack).OnEnd(() =>
        {
            mExplosion.Active = false;
            StartGame();
        });
    }

    void StartGame()
    {
        ResetGame();
        mCanDragItems = true;
        TotalCashBundleInBag = 0;
        mUpperHLG.Enabled = mLowerHLG.Enabled = true;
        FillLockerWithCashBundle();
        this.After(kArranged, DisableLayoutGroups);
        mHint = this.After(kHintAfter, ShowTutorial);
    }

    void FillLockerWithCashBundle()
    {
        // the one that the hint points at is always worth something
        var others = Enumerable.Range(0, kTotalLockerItems).Where(place => place != kSafePlace);
        var traps = QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(others, kTotalLockerItems - kTotalCashBundles);
        for (var i = 0; i < kTotalLockerItems; i++)
        {
            var item = (traps.Contains(i) ? mTNTPrefab : mCashBundlePrefab).Make((i < kSafePlace ? mUpperHLG : mLowerHLG).Node);
            if (i == kSafePlace) mTutorialCashBundle = item.Get<CCCashBundle>();
        }
    }

    /// <summary>From then on everything stays where it is when others go.</summary>
    void DisableLayoutGroups() => mUpperHLG.Enabled = mLowerHLG.Enabled = false;

    void ResetGame()
    {
        foreach (var item in mUpperHLG.Node.Children.Concat(mLowerHLG.Node.Children)) item.Destroy();
        StopTutorial();
    }

    void ShowTutorial()
    {
        mMoveObject.Position = mStartPoint.Position;
        mMoveObject.Parent!.Index = int.MaxValue;
        mMoveObject.MoveTo(mEndPoint.Position.X, mEndPoint.Position.Y, kHintMoves).After(kHandAfter).OnStart(() => mMoveObject.Active = true).Loop(-1);
        mDragTutorial = Run(mTutorialCashBundle!.ShowCashHighlightForTuto());
    }
}
