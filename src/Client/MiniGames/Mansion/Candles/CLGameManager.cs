namespace QZ_MiniTasks.Candles;

/// <summary>Mini-game in which the player strikes a match and lights a row of candles, from the middle outwards.</summary>
public sealed class CLGameManager : QZMiniTaskBaseDetails
{
    const float kDarkAlpha = 0.02f, kLitAlpha = 0.06f, kGrowTime = 0.5f;
    static readonly Vector2 sDarkBeamSize = new(510, 1500);

    /// <summary>Width of the beam of light, by the number of burning candles.</summary>
    static readonly float[] sBeamWidths = [510, 1100, 1100, 1550, 1550, 1550];

    [Field] CLCandleManager CandleManager = null!;
    [Field] CLMatch MatchStick = null!;
    [Field] CLMatchStickManager mStriker = null!;
    [Field] Image BGImage = null!, mCandleMaskImage = null!;
    [Field] List<Color> BGColors = [];

    /// <summary>Seconds for which the burning match must touch a candle to light it.</summary>
    [Field] public float CandleHoldDuration = 2;

    int mCandleLitCount;

    protected override void OnEnabled()
    {
        CandleManager.Initialize(this);
        MatchStick.Node.Active = true;
        mCandleLitCount = 0;
        mCandleMaskImage.Alpha = kDarkAlpha;
        mCandleMaskImage.Rect.Size = sDarkBeamSize;
        BGImage.Color = BGColors[0];
        ShowNextStep();
    }

    public void OnCandleLit()
    {
        mCandleLitCount++;
        BGImage.Color = BGColors[mCandleLitCount];
        mCandleMaskImage.FadeTo(kLitAlpha, kGrowTime);
        mCandleMaskImage.Rect.SizeTo(sBeamWidths[mCandleLitCount], y: null, kGrowTime);
        // The next candles on both sides can be lit only when all candles between them burn.
        if (mCandleLitCount is 1 or 3) CandleManager.EnableSideCandles();
        ShowNextStep();
    }

    /// <summary>Marks what the match has to touch next: the striking strip or, if the match burns, the candles whose turn it is.</summary>
    public void ShowNextStep()
    {
        CandleManager.ShowHints(MatchStick.IsMatchStickLit);
        mStriker.IsWanted = !MatchStick.IsMatchStickLit;
    }

    public void TaskCompleted()
    {
        MatchStick.Node.Active = false;
        Host.EndMiniTask(delay: 0.5f);
    }
}
