using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>A porter who brings the crate of a match and throws it into its slot, or keeps it if the player doesn't get it.</summary>
public sealed class CrateRewardView : Component
{
    const float kWalkTime = 0.9f, kStepTime = 0.18f, kStepAngle = 3, kWalkDistance = 700;
    const float kThrowDelay = 0.8f, kFlightTime = 0.6f, kArcHeight = 260, kFlashTime = 0.3f, kFadeTime = 1;

    [Field] Image crateImage = null!;
    [Field] Label crateName = null!;
    [Field] Label crateCards = null!;
    [Field] Label crateCoins = null!;

    /// <summary>The crate itself, which flies to its slot.</summary>
    [Field] Node crateSlotEffect = null!;

    /// <summary>A flash at the slot when the crate arrives.</summary>
    [Field] Image crateSlotReveal = null!;
    [Field] Node crateLock = null!;
    [Field] Node lockedView = null!;
    [Field] Node unlockedView = null!;
    [Field] Label infoText = null!;

    /// <summary>Warns players who missed the crate that all their slots are full.</summary>
    [Field] Node mNoRoom = null!;
    [Field] FadeGroup crateCanvasGroup = null!;
    [Field] Node mPorter = null!;
    [Field] Node mSign = null!;

    Action? mRewardShown;

    /// <summary>
    /// Lets the porter bring the crate and throw it to the target. Calls back when the crate has landed or, without a target, when the porter has arrived.
    /// </summary>
    public void Init(CrateData crate, CrateRewardViewState claimState, Node? targetCrate, Action? rewardShowCallback, Dictionary<string, object?>? customData)
    {
        mRewardShown = rewardShowCallback;
        SetCrateIcon(crate);
        crateName.Text = ScriptLocalization.Get(crate.Name).ToUpperInvariant();
        crateCards.Text = $"x{crate.CardCount}";
        SetGoldCount(customData, crate.GoldCount);
        ShowInfo(claimState);
        Node.Active = true;
        crateSlotReveal.Node.Active = false;
        Run(Bring(targetCrate));
    }

    public void Init(IBattleCaseSlot crateSlot, CrateRewardViewState claimState, Node? targetCrate, Action? rewardShowCallback)
    {
        if (crateSlot.Data is { } crate) Init(crate, claimState, targetCrate, rewardShowCallback, crateSlot.CustomData);
    }

    public void SetCrateIcon(CrateData crateData) => crateImage.Sprite = Content.Get<Sprite>(crateData.Image);

    /// <param name="defaultGold">Amount to show if the server hasn't said how much gold is in the crate.</param>
    public void SetGoldCount(Dictionary<string, object?>? customData, int defaultGold) =>
        crateCoins.Text = $"x{customData?.GetValueOrDefault("gold") ?? defaultGold}";

    public void ShowInfo(CrateRewardViewState claimState)
    {
        crateLock.Active = claimState == CrateRewardViewState.Locked;
        lockedView.Active = claimState != CrateRewardViewState.CanClaim;
        unlockedView.Active = claimState == CrateRewardViewState.CanClaim;
        // The crate is greyed out and not made translucent, since the porter who carries it stands behind it.
        QZ_UtilityClass.SetGrayScale(claimState == CrateRewardViewState.Locked, crateCanvasGroup.Node);
        mNoRoom.Active = claimState == CrateRewardViewState.Locked && GameManager.GetInstance().CrateManager?.IsCrateSlotsFull() == true;
        SetInfoText(claimState);
    }

    public void SetInfoText(CrateRewardViewState claimState) => infoText.Text = claimState switch
    {
        CrateRewardViewState.Locked => ScriptLocalization.Get("YOU MISSED OUT ON YOUR REWARD! BETTER LUCK NEXT TIME !"),
        CrateRewardViewState.Full => ScriptLocalization.Get("YOUR CRATE SLOTS ARE FULL! YOU CANNOT RECEIVE NEW CRATES"),
        _ => "",
    };

    /// <summary>Sends the porter away, together with a crate that wasn't thrown.</summary>
    public void Leave()
    {
        if (!Node.IsActive) return;
        mPorter.Rect!.SlideTo(-kWalkDistance, y: null, kWalkTime / 2).With(Ease.InQuad);
        // The sign moves by the height of the screen, since a tall window shows more above the stage.
        mSign.Rect!.SlideTo(x: null, Screen.Size.Y, 0.25f).With(Ease.InBack);
    }

    IEnumerator Bring(Node? target)
    {
        var place = mPorter.Rect!;
        float standX = place.Position.X;
        place.Position = place.Position with { X = standX - kWalkDistance };
        place.SlideTo(standX, y: null, kWalkTime).With(Ease.OutSine);
        yield return Waddle(kWalkTime);
        if (!target.IsAlive())
        {
            mRewardShown?.Invoke();
            yield break;
        }
        yield return Wait.Seconds(kThrowDelay);
        yield return Throw(target);
    }

    IEnumerator Waddle(float time)
    {
        for (float walked = 0; walked < time; walked += 2 * kStepTime)
        {
            yield return mPorter.TurnTo(kStepAngle, kStepTime).With(Ease.InOutSine);
            yield return mPorter.TurnTo(-kStepAngle, kStepTime).With(Ease.InOutSine);
        }
        mPorter.TurnTo(0, kStepTime);
    }

    IEnumerator Throw(Node target)
    {
        mPorter.Punch(new(0.1f, -0.14f), time: 0.3f, swings: 2);
        QZ_SoundManager.Instance.PlayAudioClip("Bomb_Throw");
        var end = target.WorldPosition;
        crateSlotEffect.SetParent(Node, stay: true);
        // The crate flies in front of everything else in this view.
        crateSlotEffect.Index = int.MaxValue;
        Vector2 start = crateSlotEffect.WorldPosition;
        crateSlotEffect.TurnTo(-360, kFlightTime, wholeTurns: true).With(Ease.Linear);
        crateSlotEffect.ScaleTo(0.4f, 0.4f, kFlightTime).With(Ease.InQuad);
        yield return Tween.Value(this, 0, 1, kFlightTime, MoveCrate).With(Ease.Linear);
        crateSlotEffect.Active = false;
        crateSlotReveal.Node.WorldPosition = end;
        crateSlotReveal.Node.Active = true;
        crateSlotReveal.Alpha = 0;
        crateSlotReveal.FadeTo(1, kFlashTime);
        QZ_SoundManager.Instance.PlayAudioClip("Crate_Intro");
        mRewardShown?.Invoke();
        yield return Wait.Seconds(kFlashTime);
        crateSlotReveal.FadeTo(0, kFadeTime).OnEnd(() => crateSlotReveal.Node.Active = false);
        yield return Wait.Seconds(kFadeTime);
        // The porter turns round and walks away.
        mPorter.Scale = new(-1, 1);
        mPorter.Rect!.SlideTo(-kWalkDistance, y: null, kWalkTime * 2).With(Ease.InSine);
        yield return Waddle(kWalkTime * 2);

        void MoveCrate(float share)
        {
            // A parabola that is 0 at both ends of the flight and kArcHeight in the middle.
            float height = kArcHeight * 4 * share * (1 - share);
            crateSlotEffect.WorldPosition = Vector2.Lerp(start, end, share) + new Vector2(0, height);
        }
    }
}
