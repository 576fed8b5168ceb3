namespace QZ_MiniTasks.Candles;

/// <summary>Light the candles: strike the match and hold it to each, from the middle outwards.</summary>
public sealed class CLGameManager : QZMiniTaskBaseDetails
{
    const float kDark = 0.02f, kLight = 0.06f, kGrows = 0.5f;
    static readonly Vector2 sDarkBeam = new(510, 1500);
    static readonly float[] sBeams = [510, 1100, 1100, 1550, 1550, 1550];

    [Field] CLCandleManager CandleManager = null!;
    [Field] CLMatch MatchStick = null!;
    [Field] CLMatchStickManager mStriker = null!;
    [Field] Image BGImage = null!, mCandleMaskImage = null!;
    [Field] List<Color> BGColors = [];
    [Field] public float CandleHoldDuration = 2;

    int mCandleLitCount;

    protected override void OnEnabled()
    {
        CandleManager.Initialize(this);
        MatchStick.Node.Active = true;
        mCandleLitCount = 0;
        mCandleMaskImage.Alpha = kDark;
        mCandleMaskImage.Rect.Size = sDarkBeam;
        BGImage.Color = BGColors[0];
        ShowNextStep();
    }

    public void OnCandleLit()
    {
        mCandleLitCount++;
        BGImage.Color = BGColors[mCandleLitCount];
        mCandleMaskImage.FadeTo(kLight, kGrows);
        mCandleMaskImage.Rect.SizeTo(sBeams[mCandleLitCount], null, kGrows);
        if (mCandleLitCount is 1 or 3) CandleManager.EnableSideCandles();
        ShowNextStep();
    }

    /// <summary>The match must burn first: a ring lies on what it has to touch next.</summary>
    public void ShowNextStep()
    {
        CandleManager.ShowWhere(MatchStick.IsMatchStickLit);
        mStriker.IsWanted = !MatchStick.IsMatchStickLit;
    }

    public void TaskCompleted()
    {
        MatchStick.Node.Active = false;
        Host.EndMiniTask(0.5f);
    }
}
