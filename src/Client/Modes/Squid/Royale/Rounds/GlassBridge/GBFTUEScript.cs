using System.Collections;

namespace Client;

/// <summary>Shows new players which buttons to press on the glass bridge.</summary>
public sealed class GBFTUEScript : Component
{
    const float kStartDelay = 3, kJumpDelay = 1, kMessageTime = 8, kPulseTime = 0.5f;

    /// <summary>The outlines pulse until the guide is stopped. The hand is shown with every third pulse, but only during the first 13.</summary>
    const int kPulsesWithHand = 13, kHandEvery = 3;

    [Field] Graphic mStartBtnOutLineYellow = null!, mUpBtnOutLineYellow = null!, mDownBtnOutLineYellow = null!;
    [Field] Throb mStartBtnHandPointer = null!, mUpBtnHandPointer = null!, mDownBtnHandPointer = null!;

    Routine? mGuide;
    string mWords = "";

    Graphic[] Outlines => [mStartBtnOutLineYellow, mUpBtnOutLineYellow, mDownBtnOutLineYellow];
    Throb[] Hands => [mStartBtnHandPointer, mUpBtnHandPointer, mDownBtnHandPointer];

    protected override void OnCreated() => StopeFTUE();

    public void ShowStartButtonFTUE() =>
        Begin(kStartDelay, QZ_UI_Screen_Strings.GLASS_BRIDGE_FTUE_START, [mStartBtnOutLineYellow], [mStartBtnHandPointer]);

    public void ShowUpDownButtonFTUE() => Begin(kJumpDelay, QZ_UI_Screen_Strings.GLASS_BRIDGE_FTUE_UP_OR_DOWN,
        [mUpBtnOutLineYellow, mDownBtnOutLineYellow], [mUpBtnHandPointer, mDownBtnHandPointer]);

    public void StopeFTUE()
    {
        Stop(mGuide);
        SRInGameManager.Instance?.Withdraw(mWords);
        foreach (var outline in Outlines)
        {
            Tween.StopAll(outline.Node);
            outline.Alpha = 0;
        }
        foreach (var hand in Hands) hand.Node.Active = false;
    }

    void Begin(float wait, string words, Graphic[] outlines, Throb[] hands)
    {
        StopeFTUE();
        mWords = words;
        // The counter holds the number of later rounds with hints, since the current round has already been subtracted. Below 0, there are no hints in this
        // round.
        bool isNewToRound = GameManager.GetInstance().ProfileManager.GlassBridgeFTUECout >= 0;
        if (isNewToRound) mGuide = Run(YellowButtonFTUE(wait, words, outlines, hands));
    }

    static IEnumerator YellowButtonFTUE(float wait, string words, Graphic[] outlines, Throb[] hands)
    {
        yield return Wait.Seconds(wait);
        SRInGameManager.Instance?.InitConsoleMessage(words, showDelay: 0, kMessageTime);
        for (int iStartHandCout = kPulsesWithHand; ; iStartHandCout--)
        {
            bool showsHand = iStartHandCout > 0 && iStartHandCout % kHandEvery == 0;
            foreach (var hand in hands) hand.Node.Active = showsHand;
            foreach (var outline in outlines) outline.FadeTo(1, kPulseTime);
            yield return Wait.Seconds(kPulseTime);
            foreach (var outline in outlines) outline.FadeTo(0, kPulseTime);
            yield return Wait.Seconds(kPulseTime);
        }
    }
}
