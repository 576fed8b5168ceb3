namespace QZ_MiniTasks.Candles;

/// <summary>The row of candles. Lights the candle to which the match is held.</summary>
public sealed class CLCandleManager : Component
{
    [Field] List<CLCandle> Candles = [];

    CLGameManager mGame = null!;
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
        // The match may reach the next candle before it leaves the previous one.
        if (!isEnter && candle != CurrentCandle) return;
        Stop(mLighting);
        // The match has left this candle too early, since a lit candle is no longer the current one.
        if (CurrentCandle is { mCanLight: true }) CurrentCandle.ShowFailure();
        CurrentCandle = isEnter && !candle.isLit ? candle : null;
        if (CurrentCandle is not { mCanLight: true }) return;
        CurrentCandle.ShowCatching(mGame.CandleHoldDuration);
        mLighting = this.After(mGame.CandleHoldDuration, Lighting);
    }

    void Lighting()
    {
        if (CurrentCandle is not { mCanLight: true }) return;
        CurrentCandle.LightUp();
        CurrentCandle = null;
        mGame.OnCandleLit();
        if (!isAnyCandleLeft()) mGame.TaskCompleted();
    }
}
