using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>Banner in the shape of a party horn with a short message, such as the number of the round. The match goes on meanwhile.</summary>
public sealed class RoundPopUpScreen : PopUp
{
    const float kUnrollTime = 0.25f, kTextFadeTime = 0.06f, kRollInTime = 0.15f, kTextWidth = 1180;
    const float kMinTextSize = 60, kMaxTextSize = 147.5f, kCurlOverhang = 40, kEvadeDistance = 225;

    [Field] Node mBanner = null!, mPaper = null!, mCurl = null!, mTag = null!;
    [Field] Label mHeadline = null!, mSubLine = null!;

    static int sLastNumber;
    float mBannerY;
    bool mHasMoved;

    /// <summary>Shows a message after a delay, if the player is still in the same scene. Replaces a message that is waiting or visible.</summary>
    /// <param name="after">Seconds before the message appears.</param>
    /// <param name="stays">Seconds for which the message is shown.</param>
    public static void Announce(string message, float after, float stays, string subLine = "")
    {
        sLastNumber++;
        int number = sLastNumber;
        string scene = Scenes.Active;
        if (UIManager.Instance.IsOpen(ScreenId.RoundPopUpScreenId)) UIManager.Instance.CloseScreen(ScreenId.RoundPopUpScreenId, playAnimation: false);
        UIManager.Instance.Schedule(() =>
        {
            if (number != sLastNumber || Scenes.Active != scene) return;
            UIManager.Instance.QueuePush(ScreenId.RoundPopUpScreenId, new() { ["msg"] = message, ["sub"] = subLine, ["time"] = stays });
        }, after);
    }

    /// <summary>Announces a round together with the number of rounds, or as the final one.</summary>
    public static void AnnounceRound(int round, int rounds, float after, float stays, string subLine = "")
    {
        string message = round == rounds ? QZ_UI_Screen_Strings.FINAL_ROUND : $"{QZ_UI_Screen_Strings.ROUND} {round}/{rounds}";
        Announce(message, after, stays, subLine);
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        OnRefresh(data);
    }

    public override void OnRefresh(Data data)
    {
        mHeadline.Text = data.Get<string>("msg") ?? "";
        // Long messages are written smaller.
        mHeadline.Size = Math.Clamp(kTextWidth / mHeadline.Text.Length, kMinTextSize, kMaxTextSize);
        mSubLine.Text = data.Get<string>("sub") ?? "";
        StopRoutines();
        mHasMoved = false;
        Run(PlayBanner(data.Get<float>("time")));
    }

    public override void OnPop() => PopFinished();

    public override void OnSetup() => mBannerY = mBanner.Position.Y;

    /// <summary>Moves the banner above or below an area that must stay visible, at most once for each message.</summary>
    public void KeepClearOf(Box seen)
    {
        if (mHasMoved) return;
        mHasMoved = true;
        bool isInUpperHalf = seen.Center.Y > Screen.Size.Y / 2;
        float offset = isInUpperHalf ? -kEvadeDistance : kEvadeDistance;
        mBanner.Position = mBanner.Position with { Y = mBannerY + offset };
    }

    IEnumerator PlayBanner(float stays)
    {
        mTag.Active = mSubLine.Text.Length > 0;
        QZ_SoundManager.Instance.PlayBeside("Wave_Next");
        float width = mPaper.Rect!.Size.X;
        mPaper.Scale = new(0.05f, 1); // rolled up
        mHeadline.Alpha = 0;
        mHeadline.FadeTo(1, kTextFadeTime).After(kTextFadeTime);
        mCurl.Position = mCurl.Position with { X = mPaper.Position.X - width / 2 };
        float curlEndX = mPaper.Position.X + width / 2 + kCurlOverhang;
        mCurl.MoveTo(curlEndX, y: null, kUnrollTime).With(Ease.OutBack);
        yield return mPaper.ScaleTo(1, 1, kUnrollTime).With(Ease.OutBack);
        yield return Wait.Seconds(stays);
        yield return mBanner.ScaleTo(0, 1, kRollInTime).With(Ease.InQuad);
        UIManager.Instance.CloseScreen(ScreenId.RoundPopUpScreenId, playAnimation: false);
    }
}
