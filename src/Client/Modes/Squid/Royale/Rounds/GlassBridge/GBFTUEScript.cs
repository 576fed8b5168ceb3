using System.Collections;

namespace Client;

/// <summary>Shows newcomers to the bridge which buttons to press.</summary>
public sealed class GBFTUEScript : Component
{
    const float kStartAfter = 3, kJumpAfter = 1, kStays = 8, kPulse = 0.5f;

    /// <summary>The hand comes with every third pulse, four times.</summary>
    const int kPulses = 13, kHandEvery = 3;

    [Field] Graphic mStartBtnOutLineYellow = null!, mUpBtnOutLineYellow = null!, mDownBtnOutLineYellow = null!;
    [Field] Throb mStartBtnHandPointer = null!, mUpBtnHandPointer = null!, mDownBtnHandPointer = null!;

    Routine? mGuide;
    string mWords = "";

    Graphic[] Outlines => [mStartBtnOutLineYellow, mUpBtnOutLineYellow, mDownBtnOutLineYellow];
    Throb[] Hands => [mStartBtnHandPointer, mUpBtnHandPointer, mDownBtnHandPointer];

    protected override void OnCreated() => StopeFTUE();

    public void ShowStartButtonFTUE() =>
        Begin(kStartAfter, QZ_UI_Screen_Strings.GLASS_BRIDGE_FTUE_START, [mStartBtnOutLineYellow], [mStartBtnHandPointer]);

    public void ShowUpDownButtonFTUE() => Begin(kJumpAfter, QZ_UI_Screen_Strings.GLASS_BRIDGE_FTUE_UP_OR_DOWN,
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
        if (GameManager.GetInstance().ProfileManager.GlassBridgeFTUECout >= 0) mGuide = Run(YellowButtonFTUE(wait, words, outlines, hands));
    }

    static IEnumerator YellowButtonFTUE(float wait, string words, Graphic[] outlines, Throb[] hands)
    {
        yield return Wait.Seconds(wait);
        SRInGameManager.Instance?.InitConsoleMessage(words, 0, kStays);
        for (int iStartHandCout = kPulses; ; iStartHandCout--)
        {
            foreach (var hand in hands) hand.Node.Active = iStartHandCout > 0 && iStartHandCout % kHandEvery == 0;
            foreach (var outline in outlines) outline.FadeTo(1, kPulse);
            yield return Wait.Seconds(kPulse);
            foreach (var outline in outlines) outline.FadeTo(0, kPulse);
            yield return Wait.Seconds(kPulse);
        }
    }
}
