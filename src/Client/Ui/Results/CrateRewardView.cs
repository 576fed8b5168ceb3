using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>The porter with the crate of the match: he throws it into its slot, or has to keep it.</summary>
public sealed class CrateRewardView : Component
{
    const float kWalk = 0.9f, kStep = 0.18f, kFar = 700;
    const float kThrowsAfter = 0.8f, kFlight = 0.6f, kArc = 260, kFlash = 0.3f, kFade = 1;

    [Field] Image crateImage = null!;
    [Field] Label crateName = null!;
    [Field] Label crateCards = null!;
    [Field] Label crateCoins = null!;
    [Field] Node crateSlotEffect = null!;
    [Field] Image crateSlotReveal = null!;
    [Field] Node crateLock = null!;
    [Field] Node lockedView = null!;
    [Field] Node unlockedView = null!;
    [Field] Label infoText = null!;

    /// <summary>Luck alone brings no crate where there is no room for one.</summary>
    [Field] Node mNoRoom = null!;
    [Field] FadeGroup crateCanvasGroup = null!;
    [Field] Node mPorter = null!;
    [Field] Node mSign = null!;

    Action? mRewardShown;

    /// <summary>Without a target he keeps the crate, and the callback comes when he stands.</summary>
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

    /// <param name="usual">What such a crate holds, for one that the server has not filled.</param>
    public void SetGoldCount(Dictionary<string, object?>? customData, int usual) => crateCoins.Text = $"x{customData?.GetValueOrDefault("gold") ?? usual}";

    public void ShowInfo(CrateRewardViewState claimState)
    {
        crateLock.Active = claimState == CrateRewardViewState.Locked;
        lockedView.Active = claimState != CrateRewardViewState.CanClaim;
        unlockedView.Active = claimState == CrateRewardViewState.CanClaim;
        // grey, since the porter would look through it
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

    /// <summary>He goes off with whatever he still carries.</summary>
    public void Leave()
    {
        if (!Node.IsActive) return;
        mPorter.Rect!.SlideTo(-kFar, null, kWalk / 2).With(Ease.InQuad);
        // above the stage a tall window shows more
        mSign.Rect!.SlideTo(null, Screen.Size.Y, 0.25f).With(Ease.InBack);
    }

    IEnumerator Bring(Node? target)
    {
        var place = mPorter.Rect!;
        float stand = place.Position.X;
        place.Position = place.Position with { X = stand - kFar };
        place.SlideTo(stand, null, kWalk).With(Ease.OutSine);
        yield return Waddle(kWalk);
        if (target.IsAlive())
        {
            yield return Wait.Seconds(kThrowsAfter);
            yield return Throw(target);
        }
        mRewardShown?.Invoke();
    }

    IEnumerator Waddle(float time)
    {
        for (float walked = 0; walked < time; walked += 2 * kStep)
        {
            yield return mPorter.TurnTo(3, kStep).With(Ease.InOutSine);
            yield return mPorter.TurnTo(-3, kStep).With(Ease.InOutSine);
        }
        mPorter.TurnTo(0, kStep);
    }

    IEnumerator Throw(Node target)
    {
        mPorter.Punch(new(0.1f, -0.14f), 0.3f, 2);
        QZ_SoundManager.Instance.PlayAudioClip("Bomb_Throw");
        var end = target.WorldPosition;
        crateSlotEffect.SetParent(Node, stay: true);
        crateSlotEffect.Index = int.MaxValue;
        Vector2 start = crateSlotEffect.WorldPosition;
        crateSlotEffect.TurnTo(-360, kFlight, wholeTurns: true).With(Ease.Linear);
        crateSlotEffect.ScaleTo(0.4f, 0.4f, kFlight).With(Ease.InQuad);
        yield return Tween.Value(this, 0, 1, kFlight, share =>
            crateSlotEffect.WorldPosition = Vector2.Lerp(start, end, share) + new Vector2(0, kArc * 4 * share * (1 - share))).With(Ease.Linear);
        crateSlotEffect.Active = false;
        crateSlotReveal.Node.WorldPosition = end;
        crateSlotReveal.Node.Active = true;
        crateSlotReveal.Alpha = 0;
        crateSlotReveal.FadeTo(1, kFlash);
        QZ_SoundManager.Instance.PlayAudioClip("Crate_Intro");
        mRewardShown?.Invoke();
        mRewardShown = null;
        yield return Wait.Seconds(kFlash);
        crateSlotReveal.FadeTo(0, kFade).OnEnd(() => crateSlotReveal.Node.Active = false);
        yield return Wait.Seconds(kFade);
        mPorter.Scale = new(-1, 1);
        mPorter.Rect!.SlideTo(-kFar, null, kWalk * 2).With(Ease.InSine);
        yield return Waddle(kWalk * 2);
    }
}
