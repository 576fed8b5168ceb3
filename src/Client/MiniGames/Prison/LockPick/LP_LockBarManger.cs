/*
 * Builds the pins after a short intro and lets the player raise them one by one. Hold and LetGo
 * only switch isPressed, and OnFrame moves the selected pin and the pick while it is set. The
 * pin's contacts with the band drive the rest: entering starts a timer that leads to Completed,
 * and leaving cancels it and runs DropBack. While isAnimating is set, both input and contacts are
 * ignored, so these routines can move the pin undisturbed.
 */
using System.Collections;
using QZ_MiniTasks;

namespace JB_MiniTasks.LockPick;

/// <summary>Mini-game in which the player pushes up each pin of a lock, and lets go when it is in the target band.</summary>
public sealed class LP_LockBarManger : QZMiniTaskBaseDetails
{
    const float kFramesPerSecond = 60, kPickX = -668, kPickY = 30, kPinDistance = 200;
    const float kHoldTime = 0.5f, kSlipTime = 0.5f, kSnapTime = 0.15f, kTintTime = 0.25f, kNextPinTime = 0.5f, kHintDelay = 3.5f;
    const string UnlockingStartAnimation = "unlocking", UnlockAnimation = "unlock";
    static readonly Color sYellow = new(1, 0.92f, 0.016f), sGreen = new(0, 1, 0), sRed = Color.Parse("#FF417F")!.Value;

    [Field] List<Template> LockBarPrefabList = [];
    [Field] List<Vector2> BarPosition = [];
    [Field] Node BarParent = null!, LockPick = null!, GameHolder = null!;
    [Field] Image TargetBar = null!;
    [Field] Skeleton Lock = null!;
    [Field] HintRing mHint = null!;
    [Field] Sound BarAligned = null!, FinalBarAligned = null!, SpringHit = null!;

    readonly List<LP_LockBar> Bars = [];
    /// <summary>
    /// Number of pins already set, and so also the index of the current one.
    /// </summary>
    int SelectBarCount;
    bool isPressed, isAnimating;
    Routine? mCompleting;

    static QZ_SoundManager Sounds => QZ_SoundManager.Instance;

    /// <summary>The first pin that isn't set yet; null if there is none.</summary>
    LP_LockBar? SelectedBar => SelectBarCount < Bars.Count ? Bars[SelectBarCount] : null;

    protected override void OnEnabled() => Run(Intro());

    protected override void OnDisabled()
    {
        // Initialize makes new pins after each intro, so the old ones must be gone by then.
        foreach (var bar in Bars) bar.Node.Destroy();
        Bars.Clear();
        isPressed = false;
    }

    protected override void OnFrame()
    {
        // isPressed survives an animation: if the player keeps holding, the pin rises again once
        // isAnimating is cleared. During the intro there are no pins, so nothing moves.
        if (!isPressed || isAnimating || SelectedBar is not { } bar) return;
        // The speed is given for one frame at 60 frames per second.
        var rise = bar.Speed * kFramesPerSecond * Clock.Delta;
        // Pin and pick rise by the same amount and stay together. A speed of 2 in a frame of 0.02
        // seconds gives 2 * 60 * 0.02 = 2.4 units.
        LockPick.Position += new Vector2(0, rise);
        bar.MoveUp(rise);
    }

    public void Hold()
    {
        isPressed = true;
        mHint.Hide();
    }

    public void LetGo()
    {
        isPressed = false;
        mHint.Show(kHintDelay);
    }

    IEnumerator Intro()
    {
        GameHolder.Active = false;
        Lock.Node.Active = true;
        Lock.Alpha = 1;
        Lock.Play(track: 0, UnlockingStartAnimation, loop: false);
        yield return Wait.Seconds(0.5f);
        Sounds.PlayAudioClip(BarAligned, shouldUseSecondAudioSource: true);
        yield return Wait.Seconds(0.75f);
        Lock.FadeTo(0, 0.3f);
        yield return Wait.Seconds(0.5f);
        Lock.Node.Active = false;
        GameHolder.Active = true;
        Initialize();
    }

    void Initialize()
    {
        SelectBarCount = 0;
        isPressed = isAnimating = false;
        // The order of the positions is the order in which the pins must be set.
        foreach (var place in BarPosition)
        {
            var prefab = LockBarPrefabList[App.Random.Next(LockBarPrefabList.Count)];
            var bar = prefab.Make(BarParent).Get<LP_LockBar>()!;
            bar.Node.Position = place;
            bar.Callback = OnTargetCollided;
            Bars.Add(bar);
        }
        LockPick.Position = new(kPickX, kPickY);
        TargetBar.Color = sRed;
        HighlightSelectedBar(highlightAll: false);
        mHint.Show(kHintDelay);
    }

    void HighlightSelectedBar(bool highlightAll)
    {
        for (var i = 0; i < Bars.Count; i++) Bars[i].Highlight(highlightAll || Bars[i] == SelectedBar);
        if (SelectedBar is { } bar) mHint.Node.Position = mHint.Node.Position with { X = bar.Node.Position.X };
    }

    void OnTargetCollided(LP_LockBar bar, bool entered)
    {
        // A pin that drops back passes through the band again; isAnimating keeps that contact from
        // counting.
        if (bar != SelectedBar || isAnimating) return;
        // A pin that leaves the band before kHoldTime is over must not be completed by the timer
        // still running.
        Stop(mCompleting);
        bar.Marker.TintTo(entered ? sYellow : Color.White, 0.1f);
        if (entered) mCompleting = this.After(kHoldTime, () => Run(Completed(bar)));
        else Run(DropBack(bar));
    }

    /// <summary>Lets a pin that was pushed too far drop back, and the pick with it.</summary>
    IEnumerator DropBack(LP_LockBar bar)
    {
        isAnimating = true;
        Sounds.PlayAudioClip(SpringHit);
        // All pins rest at the same height.
        bar.Node.MoveTo(x: null, BarPosition[0].Y, bar.AnimationDuration);
        LockPick.MoveTo(x: null, kPickY, kSlipTime);
        // Waits for the slower of the two moves: a pin that drops in 0.3 seconds still waits 0.5
        // for the pick.
        yield return Wait.Seconds(Math.Max(bar.AnimationDuration, kSlipTime));
        isAnimating = false;
    }

    IEnumerator Completed(LP_LockBar bar)
    {
        isAnimating = true;
        // The middle of the target band is at height 0.
        bar.Node.MoveTo(x: null, y: 0, kSnapTime);
        Sounds.PlayAudioClip(BarAligned);
        yield return bar.Marker.TintTo(sGreen, kTintTime);
        // From here on SelectedBar is the next pin, or null after the last one.
        SelectBarCount++;
        if (SelectBarCount == Bars.Count)
        {
            HighlightSelectedBar(highlightAll: true);
            yield return TargetBar.TintTo(sGreen, kTintTime);
            yield return ShowEndAnimation();
            // isAnimating stays true after the last pin, until Initialize clears it for a new
            // round.
            yield break;
        }
        // After two pins, x is 2 * 200 - 668 = -268. BarPosition isn't read here, so its entries
        // must be kPinDistance apart for the pick to meet the pins.
        yield return LockPick.MoveTo(SelectBarCount * kPinDistance + kPickX, kPickY, kNextPinTime);
        HighlightSelectedBar(highlightAll: false);
        isAnimating = false;
    }

    IEnumerator ShowEndAnimation()
    {
        // The delay runs alongside the closing animation, leaving about a second for the unlock
        // clip after the wait below.
        Host.EndMiniTask(delay: 2);
        GameHolder.Active = false;
        Lock.Node.Active = true;
        Lock.Play(track: 0, UnlockingStartAnimation, loop: false);
        Lock.FadeTo(1, 0.5f);
        yield return Wait.Seconds(1);
        Sounds.PlayAudioClip(FinalBarAligned, shouldUseSecondAudioSource: true);
        Lock.Play(track: 0, UnlockAnimation, loop: false);
    }
}
