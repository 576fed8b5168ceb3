namespace QZ_MiniTasks.Candles;

/// <summary>The row of candles. Lights the candle to which the burning match is held.</summary>
public sealed class CLCandleManager : Component
{
    [Field] List<CLCandle> Candles = [];

    CLGameManager mGame = null!;

    /// <summary>The candle that is catching fire; null if there is none.</summary>
    CLCandle? CurrentCandle;
    Routine? mLighting;

    public void Initialize(CLGameManager game)
    {
        mGame = game;
        CurrentCandle = null;
        foreach (var candle in Candles) candle.Initialize(LightingCandles);
        // The candles are lit from the middle outwards.
        Candles[Candles.Count / 2].mCanLight = true;
    }

    /// <summary>Allows the player to light the candles next to the burning ones.</summary>
    public void EnableSideCandles()
    {
        var lit = Enumerable.Range(0, Candles.Count).Where(i => Candles[i].isLit).ToList();
        foreach (var i in lit)
        {
            if (i > 0) Candles[i - 1].mCanLight = true;
            if (i + 1 < Candles.Count) Candles[i + 1].mCanLight = true;
        }
    }

    public void ShowHints(bool matchBurns)
    {
        foreach (var candle in Candles) candle.ShowHint(matchBurns);
    }

    bool isAnyCandleLeft() => Candles.Exists(candle => !candle.isLit);

    /// <summary>Called when the burning match reaches or leaves a candle.</summary>
    void LightingCandles(CLCandle candle, bool isEnter)
    {
        if (isEnter)
        {
            // The match may reach this candle before it leaves the previous one.
            StopCatching();
            if (candle.mCanLight && !candle.isLit) StartCatching(candle);
        }
        else if (candle == CurrentCandle) StopCatching();
    }

    void StartCatching(CLCandle candle)
    {
        CurrentCandle = candle;
        candle.ShowCatching(mGame.CandleHoldDuration);
        mLighting = this.After(mGame.CandleHoldDuration, Lighting);
    }

    /// <summary>
    /// Called when the burning match leaves a candle or reaches the next one. If a candle was still catching fire, shows that the match was taken away too
    /// early.
    /// </summary>
    void StopCatching()
    {
        Stop(mLighting);
        CurrentCandle?.ShowFailure();
        CurrentCandle = null;
    }

    /// <summary>Called when the current candle has been catching fire for long enough, even if the player has let go of the match there.</summary>
    void Lighting()
    {
        CurrentCandle!.LightUp();
        CurrentCandle = null;
        mGame.OnCandleLit();
        if (!isAnyCandleLeft()) mGame.TaskCompleted();
    }
}
