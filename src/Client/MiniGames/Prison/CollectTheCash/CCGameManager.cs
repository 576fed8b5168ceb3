using QZ_MiniTasks;

namespace JB_MiniTasks.CollectTheCash;

/// <summary>Mini-game in which the player puts six bundles of cash into a bag, but none of the explosives.</summary>
public sealed class CCGameManager : QZMiniTaskBaseDetails
{
    const int kTotalLockerItems = 8, kTotalCashBundles = 6, kFirstInLowerRow = 4;
    const float kLayoutTime = 0.2f, kHintDelay = 2.5f, kHandDelay = 1, kHintMoveTime = 2, kExplosionTime = 0.35f, kExplosionScale = 2;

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
        TotalCashBundleInBag++;
        if (TotalCashBundleInBag < kTotalCashBundles) return;
        mCanDragItems = false;
        QZ_SoundManager.Instance.PlayAudioClip(mCashBagFullClip);
        Host.EndMiniTask(delay: 0.5f);
    }

    /// <summary>Called when explosives were put into the bag: shows the explosion and starts again.</summary>
    public void ShowInkSplash()
    {
        mCanDragItems = false;
        QZ_SoundManager.Instance.PlayAudioClip(mTntExplosionClip);
        QZ_SoundManager.Instance.PlayAudioClip(mInkSplashClip, shouldUseSecondAudioSource: true);
        ResetGame();
        mExplosion.Scale = Vector2.Zero;
        // The dragged item has brought its row to the front, so the explosion has to be brought there, too.
        mExplosion.Index = int.MaxValue;
        mExplosion.Active = true;
        mExplosion.ScaleTo(kExplosionScale, kExplosionScale, kExplosionTime).With(Ease.OutBack).OnEnd(() =>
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
        this.After(kLayoutTime, DisableLayoutGroups);
        mHint = this.After(kHintDelay, ShowTutorial);
    }

    void FillLockerWithCashBundle()
    {
        // The first item in the lower row must be cash, since the hint points at it.
        var others = Enumerable.Range(0, kTotalLockerItems).Where(place => place != kFirstInLowerRow);
        var explosives = QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(others, kTotalLockerItems - kTotalCashBundles);
        for (var i = 0; i < kTotalLockerItems; i++)
        {
            var prefab = explosives.Contains(i) ? mTNTPrefab : mCashBundlePrefab;
            var row = i < kFirstInLowerRow ? mUpperHLG : mLowerHLG;
            var item = prefab.Make(row.Node);
            if (i == kFirstInLowerRow) mTutorialCashBundle = item.Get<CCCashBundle>();
        }
    }

    /// <summary>Switches off the layout, so that the other items stay in place when one is taken.</summary>
    void DisableLayoutGroups() => mUpperHLG.Enabled = mLowerHLG.Enabled = false;

    void ResetGame()
    {
        foreach (var item in mUpperHLG.Node.Children.Concat(mLowerHLG.Node.Children)) item.Destroy();
        StopTutorial();
    }

    void ShowTutorial()
    {
        mMoveObject.Position = mStartPoint.Position;
        // A dragged item may have brought its row to the front, so the hand has to be brought there, too.
        mMoveObject.Parent!.Index = int.MaxValue;
        mMoveObject.MoveTo(mEndPoint.Position.X, mEndPoint.Position.Y, kHintMoveTime).After(kHandDelay)
            .OnStart(() => mMoveObject.Active = true).Loop(times: -1);
        mDragTutorial = Run(mTutorialCashBundle!.ShowCashHighlightForTuto());
    }
}
