/*
 * Plays the opening of a crate, or of loose rewards, as a chain of routines. OnPush merges the
 * rewards and starts Begin, which drops the crate in and waits for a tap, or without a crate goes
 * straight to Next. Each further tap runs Next, which moves the last card into the row and reveals
 * another, or calls Finish when none is left. TapToSkip cuts the chain short and lays out the rest
 * before Finish. Close then reports back. m_tapCount ties it together: it is the index of the next
 * reward to become a card.
 */
using System.Collections;
using Api;
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>What somebody got, card by card: out of a crate if there was one, else down from above.</summary>
public sealed class CardOpeningScript : PopUp
{
    const string kOpenClip = "Crate_Open", kIntroClip = "Crate_Intro", kFlipClip = "Card_Flip", kStackClip = "Card_Stack", kFillClip = "Card_Fill";
    const float kSmall = 132f / 354, kLarge = 0.62f, kRise = 0.25f, kTurn = 0.35f, kMove = 0.2f, kCount = 0.5f, kStillness = 0.15f;
    const float kSkyHigh = 1100;
    const int kRowWidth = 700, kPitch = 141, kLastPitch = 240, kLastWidth = 1560;

    static readonly Vector2 sRowStart = new(-856, -398), sCardPlace = new(-4, 184), sMouth = new(0, -180);

    /// <summary>
    /// ShowLight looks colours up here without a fallback, so each rarity a card can have needs an
    /// entry, or the reveal throws.
    /// </summary>
    static readonly Dictionary<string, Color> sLights = new()
    {
        ["free"] = Color.Parse("#C2C8D9")!.Value, ["common"] = Color.Parse("#9FD3FF")!.Value, ["uncommon"] = Color.Parse("#82DE90")!.Value, ["rare"] = Color.Parse("#6F9CFF")!.Value,
        ["epic"] = Color.Parse("#B978FF")!.Value, ["legendary"] = Color.Parse("#FFC458")!.Value, ["iconic"] = Color.Parse("#FF7BBA")!.Value,
    };

    [Field] Label m_crateNameTxt = null!;
    [Field] Node m_cardBox = null!;
    [Field] Node mClosedBox = null!;
    [Field] Node mOpenBox = null!;
    [Field] Node mPorter = null!;
    [Field] List<Image> mBoxParts = [];
    [Field] Node mLight = null!;
    [Field] List<Image> mBursts = [];
    [Field] Template m_cardTemplate = null!;
    [Field] Node m_cardContainer = null!;
    [Field] Node mBackCard = null!;
    [Field] Label m_remainingRewardTxt = null!;
    [Field] Node mRemaining = null!;
    [Field] Label m_tapToOpenTxt = null!;
    [Field] Button m_tapToOpenBtn = null!;
    [Field] Button m_tapToSkipBtn = null!;
    [Field] Button m_proceedBtn = null!;

    /// <summary>
    /// Runs parallel to RewardList: the card at index i shows the reward at index i. Settle relies
    /// on this to find a card's full quantity.
    /// </summary>
    readonly List<WonCard> m_cardRewardList = [];
    List<Reward> RewardList = [];
    Action<bool>? closeCallback;
    Routine? mShow;
    bool showPreviousScreen, mHasBox, mCanTap, m_rewardEnd, mIsClosed;
    /// <summary>
    /// Counts the rewards already made into cards, not the taps: skipping raises it to the end with
    /// a single press.
    /// </summary>
    int m_tapCount;

    public override void OnSetup()
    {
        m_tapToOpenBtn.Tapped += TapToOpenCard;
        m_tapToSkipBtn.Tapped += TapToSkip;
        m_proceedBtn.Tapped += Close;
    }

    public override void OnPush(Data data)
    {
        string? crate = data.TryGet("crate", out string? image) ? image : null;
        RewardList = Merge(data.TryGet("rewardList", out List<Reward>? rewards) ? rewards ?? [] : []);
        closeCallback = data.TryGet("callback", out Action<bool>? callback) ? callback : null;
        showPreviousScreen = data.TryGet("preScreen", out bool stays) && stays;
        m_crateNameTxt.Text = data.TryGet("name", out string? name) ? ScriptLocalization.Get(name).ToUpperInvariant() : "";
        PushFinished();
        // With nothing to show, the screen closes at once, but only after PushFinished and after
        // the callback has been read, so the caller still gets its answer.
        if (RewardList.Count == 0)
        {
            Close();
            return;
        }
        mHasBox = !string.IsNullOrEmpty(crate);
        if (mHasBox) DressBox(crate!);
        mShow = Run(Begin());
    }

    public override void OnPop() => PopFinished();

    public void TapToOpenCard()
    {
        // Begin and Next set mCanTap only at their end. Clearing it here keeps a second tap from
        // starting another Next while this one is still playing.
        if (!mCanTap) return;
        mCanTap = false;
        mShow = Run(Next());
    }

    /// <summary>Everything that is still in there lies in the row at once.</summary>
    public void TapToSkip()
    {
        if (m_rewardEnd) return;
        // The running routine has to stop first, or it would go on moving and adding cards while
        // the loops below lay them out.
        Stop(mShow);
        mCanTap = false;
        Tween.StopAll(mBackCard);
        mBackCard.Active = m_tapToOpenTxt.Node.Active = false;
        foreach (var card in m_cardRewardList) Settle(card);
        while (m_tapCount < RewardList.Count) Settle(AddCard());
        mShow = Run(Finish());
    }

    public void Close()
    {
        // The guard lets the callback and the change of screen happen only once, even if the
        // button is pressed again.
        if (mIsClosed) return;
        mIsClosed = true;
        QZ_SoundManager.Instance.PlayBgClip();
        UIManager.Instance.CloseScreenById("CardOpeningScreen");
        closeCallback?.Invoke(true);
        // Home is queued only if the caller didn't ask to keep the previous screen and no home
        // screen exists yet.
        if (!showPreviousScreen && UIManager.Instance.GetScreen(ScreenId.HomeScreenId) == null) UIManager.Instance.QueuePush(ScreenId.HomeScreenId);
        HeroWelcome.RevealNewcomers();
    }

    /// <summary>The same thing twice is one card with more on it.</summary>
    static List<Reward> Merge(List<Reward> rewards)
    {
        var merged = new List<Reward>();
        foreach (var reward in rewards)
        {
            // The clone matters: quantities are summed in the merged copy, so the caller's rewards
            // keep theirs. Two entries of 10 and 5 with one ItemId become one card of 15.
            if (merged.Find(known => known.ItemId == reward.ItemId) is { } same) same.Quantity += reward.Quantity;
            else merged.Add(reward.Clone());
        }
        return merged;
    }

    void DressBox(string crate)
    {
        // The order must match that of mBoxParts, as they are paired by index. The list may hold
        // at most six images; "bottom" serves both the first and the last.
        string[] parts = ["bottom", "top", "star1", "topOpen", "baseOpen", "bottom"];
        for (int i = 0; i < mBoxParts.Count; i++) mBoxParts[i].Sprite = IconManager.Instance.GetCrateSprite(crate, parts[i]);
    }

    IEnumerator Begin()
    {
        m_cardBox.Active = mHasBox;
        ShowRemaining();
        if (!mHasBox)
        {
            yield return Next();
            yield break;
        }
        var place = m_cardBox.Position;
        // The crate starts 1100 above its place and falls back to it, so the place is remembered
        // before the move.
        m_cardBox.Position = place + new Vector2(0, kSkyHigh);
        yield return Wait.Seconds(kRise);
        Play(kIntroClip);
        m_cardBox.MoveTo(place.X, place.Y, 0.5f).With(Ease.OutBounce);
        yield return Wait.Seconds(0.7f);
        // The hops repeat without end until OpenBox stops them. They start after 0.7 s, when the
        // fall of 0.5 s is over.
        m_cardBox.JumpTo(place, 34, 2, 0.7f).Loop(-1);
        m_tapToOpenTxt.Node.Active = true;
        m_tapToOpenTxt.FadeTo(0.6f, 0.6f).Loop(-1, LoopKind.Back);
        mCanTap = true;
    }

    IEnumerator Next()
    {
        m_tapToOpenTxt.Node.Active = false;
        // Only the first tap opens the crate. For two rewards in a crate, tap one opens it and
        // shows the first card, tap two the second, and tap three leads to Finish.
        if (m_tapCount == 0 && mHasBox) yield return OpenBox();
        // This has to come before Reveal adds a card, because PutIntoRow shrinks the last card in
        // the list, which must be the one just looked at.
        if (m_cardRewardList.Count > 0) PutIntoRow();
        if (m_tapCount == RewardList.Count)
        {
            yield return Finish();
            yield break;
        }
        m_tapToSkipBtn.Node.Active = true;
        yield return Reveal();
        mCanTap = true;
    }

    IEnumerator OpenBox()
    {
        Tween.StopAll(m_cardBox, true);
        Play(kOpenClip);
        m_cardBox.Punch(new(0.14f, -0.12f), 0.4f, 3);
        // The closed box is swapped for the open one in the middle of the punch, which takes 0.4
        // s, so the motion covers the change.
        yield return Wait.Seconds(0.12f);
        (mClosedBox.Active, mOpenBox.Active) = (false, true);
        mPorter.ScaleTo(1, 1, 0.3f).With(Ease.OutBack);
        yield return Wait.Seconds(kRise);
    }

    IEnumerator Reveal()
    {
        // first only its back is seen, and the light in its colour
        var card = AddCard();
        // The card is made now because its rarity and quantity steer the effects, but it stays
        // hidden until the back has turned away.
        card.Node.Active = false;
        int quantity = card.Quantity;
        mBackCard.Active = true;
        (mBackCard.Position, mBackCard.Scale) = (mHasBox ? sMouth : new(sCardPlace.X, 900), new(mHasBox ? 0.2f : 1));
        mBackCard.MoveTo(sCardPlace.X, sCardPlace.Y, kRise).With(Ease.OutBack);
        mBackCard.ScaleTo(1, 1, kRise);
        if (mHasBox) mPorter.Punch(new(-0.1f, 0.2f), 0.3f, 2);
        yield return Wait.Seconds(kRise);
        if (card.Rarity == "legendary" && quantity < 100) yield return Wait.Seconds(kStillness);
        ShowLight(card.Rarity);
        yield return Wait.Seconds(kMove);

        Play(kFlipClip);
        // The turn is faked in two halves of kTurn: the back narrows to no width, then the face
        // widens from none in the same place.
        mBackCard.ScaleTo(0, 1, kTurn / 2).With(Ease.InQuad);
        yield return Wait.Seconds(kTurn / 2);
        mBackCard.Active = false;
        card.Node.Active = true;
        (card.Node.Position, card.Node.Scale) = (sCardPlace, new(0, 1));
        card.Node.ScaleTo(1, 1, kTurn / 2).With(Ease.OutBack);
        yield return Wait.Seconds(kTurn / 2);

        // more copies clap onto it
        int steps = Math.Min(quantity - 1, 8);
        for (int step = 1; step <= steps; step++)
        {
            // At most eight steps share half a second, whatever the quantity. For 40 they show 5,
            // 10, 15, 20, 25, 30, 35 and 40; for 3 just 2 and 3; for 1 the loop doesn't run. The
            // cast to long keeps the product from overflowing.
            card.SetQuantity(1 + (int)((long)(quantity - 1) * step / steps));
            Play(kStackClip);
            card.Node.Punch(new(0.05f), 0.1f, 1);
            yield return Wait.Seconds(kCount / steps);
        }
    }

    IEnumerator Finish()
    {
        // From here on TapToSkip does nothing, so the final layout can't be started twice.
        m_rewardEnd = true;
        m_tapToSkipBtn.Node.Active = mRemaining.Active = false;
        mLight.ScaleTo(0, 0, kMove);
        if (m_cardBox.Active) m_cardBox.MoveTo(null, m_cardBox.Position.Y - kSkyHigh, 0.4f).With(Ease.InBack);
        yield return Wait.Seconds(kMove);
        // Up to six cards lie 240 apart; more are squeezed into 1560, so ten lie 156 apart. The
        // row is centred: three cards go to -240, 0 and 240.
        float pitch = Math.Min(kLastPitch, kLastWidth / (float)Math.Max(1, m_cardRewardList.Count));
        Play(kFillClip);
        for (int i = 0; i < m_cardRewardList.Count; i++)
        {
            var card = m_cardRewardList[i].Node;
            card.MoveTo((i - (m_cardRewardList.Count - 1) / 2f) * pitch, 60, 0.5f).With(Ease.OutBack);
            card.ScaleTo(kLarge, kLarge, 0.5f).With(Ease.OutBack);
        }
        yield return Wait.Seconds(0.5f);
        m_proceedBtn.Node.Active = true;
        m_proceedBtn.Node.Scale = new(0.6f);
        m_proceedBtn.Node.ScaleTo(1, 1, kRise).With(Ease.OutBack);
    }

    WonCard AddCard()
    {
        var card = m_cardTemplate.Make(m_cardContainer).Get<WonCard>()!;
        // Needs a reward that isn't shown yet. The index moves on here, before ShowRemaining, so
        // the number left no longer includes this card.
        card.Show(RewardList[m_tapCount++]);
        m_cardRewardList.Add(card);
        ShowRemaining();
        return card;
    }

    /// <summary>The card that was looked at joins the others, which move together if there are many.</summary>
    void PutIntoRow()
    {
        for (int i = 0; i < m_cardRewardList.Count; i++)
        {
            var place = PlaceOf(i);
            m_cardRewardList[i].Node.MoveTo(place.X, place.Y, kMove).With(Ease.OutQuad);
        }
        m_cardRewardList[^1].Node.ScaleTo(kSmall, kSmall, kMove);
    }

    void Settle(WonCard card)
    {
        Tween.StopAll(card.Node);
        int place = m_cardRewardList.IndexOf(card);
        // Skipping may have cut the counting short, so the full quantity is set again, and tweens
        // are stopped first so that none moves the card afterwards.
        card.SetQuantity(RewardList[place].Quantity);
        card.Node.Active = true;
        (card.Node.Position, card.Node.Scale) = (PlaceOf(place), new(kSmall));
    }

    /// <summary>
    /// Up to four cards lie 141 apart; from five on they share 700, so ten lie 70 apart. The step
    /// depends on the current count, which is why PutIntoRow moves all cards and not just the
    /// newest.
    /// </summary>
    Vector2 PlaceOf(int place) => sRowStart + new Vector2(place * Math.Min(kPitch, kRowWidth / (float)Math.Max(1, m_cardRewardList.Count)), 0);

    void ShowRemaining()
    {
        int left = RewardList.Count - m_tapCount;
        mRemaining.Active = left > 0;
        m_remainingRewardTxt.Text = string.Format(ScriptLocalization.Get(left == 1 ? "{0} ITEM REMAINING" : "{0} ITEMS REMAINING"), left);
    }

    void ShowLight(string rarity)
    {
        var light = sLights[rarity];
        float[] strengths = [0.4f, 0.65f, 1];
        // Strengths has three entries, so there may be at most three bursts. The third is mixed
        // with white and has full alpha; the others keep the plain colour of the rarity.
        for (int i = 0; i < mBursts.Count; i++) mBursts[i].Color = Color.Mix(light, Color.White, i == 2 ? 0.65f : 0) with { A = strengths[i] };
        mLight.Scale = new(0.2f);
        mLight.ScaleTo(1, 1, kMove).With(Ease.OutBack);
    }

    static void Play(string clip) => QZ_SoundManager.Instance.PlayAudioClip(clip);
}
