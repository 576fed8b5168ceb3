using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>A party horn with a few words on its paper: the round, the start, the next game. It stops nobody from playing.</summary>
public sealed class RoundPopUpScreen : PopUp
{
    const float kUnroll = 0.25f, kWords = 0.06f, kRollIn = 0.15f, kShortest = 8, kLargest = 160, kPerLetter = 1180;
    const float kStepsAside = 225;

    [Field] Node mBanner = null!, mPaper = null!, mCurl = null!, mTag = null!;
    [Field] Label mHeadline = null!, mSubLine = null!;

    static int sNewest;
    float mHangs;
    bool mHasStepped;

    /// <summary>Says something after a while, if the player is still there; a newer word takes the place of one that waits or is still there.</summary>
    public static void Announce(string message, float after, float stays, string subLine = "")
    {
        int number = ++sNewest;
        string scene = Scenes.Active;
        if (UIManager.Instance.IsOpen(ScreenId.RoundPopUpScreenId)) UIManager.Instance.CloseScreen(ScreenId.RoundPopUpScreenId, false);
        UIManager.Instance.Schedule(() =>
        {
            if (number != sNewest || Scenes.Active != scene) return;
            UIManager.Instance.QueuePush(ScreenId.RoundPopUpScreenId, new() { ["msg"] = message, ["sub"] = subLine, ["time"] = stays });
        }, after);
    }

    /// <summary>Everybody knows how many are to come.</summary>
    public static void AnnounceRound(int round, int rounds, float after, float stays, string subLine = "") =>
        Announce(round == rounds ? QZ_UI_Screen_Strings.FINAL_ROUND : $"{QZ_UI_Screen_Strings.ROUND} {round}/{rounds}", after, stays, subLine);

    public override void OnPush(Data data)
    {
        PushFinished();
        OnRefresh(data);
    }

    public override void OnRefresh(Data data)
    {
        mHeadline.Text = data.Get<string>("msg") ?? "";
        // Long words need small letters.
        mHeadline.Size = Math.Clamp(kPerLetter / Math.Max(kShortest, mHeadline.Text.Length), 60, kLargest);
        mSubLine.Text = data.Get<string>("sub") ?? "";
        StopRoutines();
        mHasStepped = false;
        Run(Blow(data.Get<float>("time")));
    }

    public override void OnPop() => PopFinished();

    public override void OnSetup() => mHangs = mBanner.Position.Y;

    /// <summary>Once for each word: it hangs above or below what the player must see.</summary>
    public void LeaveFree(Box seen)
    {
        if (mHasStepped) return;
        mHasStepped = true;
        float aside = seen.Center.Y > Screen.Size.Y / 2 ? -kStepsAside : kStepsAside;
        mBanner.Position = mBanner.Position with { Y = mHangs + aside };
    }

    IEnumerator Blow(float stays)
    {
        mTag.Active = mSubLine.Text.Length > 0;
        QZ_SoundManager.Instance.PlayBeside("Wave_Next");
        float width = mPaper.Rect!.Size.X;
        mPaper.Scale = new(0.05f, 1);
        mHeadline.Alpha = 0;
        mHeadline.FadeTo(1, kWords).After(kWords);
        mCurl.Position = mCurl.Position with { X = mPaper.Position.X - width / 2 };
        float end = mPaper.Position.X + width / 2 + 40;
        mCurl.MoveTo(end, null, kUnroll).With(Ease.OutBack);
        yield return mPaper.ScaleTo(1, 1, kUnroll).With(Ease.OutBack);
        yield return Wait.Seconds(stays);
        yield return mBanner.ScaleTo(0, 1, kRollIn).With(Ease.InQuad);
        UIManager.Instance.CloseScreen(ScreenId.RoundPopUpScreenId, false);
    }
}
