using QZ_MiniTasks;

namespace Client;

/// <summary>Shows the level of the season pass, and the progress to the next one.</summary>
public sealed class PassProgressBar : Component
{
    const float kFillTime = 0.9f;

    [Field] Label mLevel = null!;
    [Field] Label mPoints = null!;
    [Field] Slider mBar = null!;
    [Field] Node mStar = null!;

    BattlePass mPass = null!;
    Tween? mFilling;
    int mShownPoints;

    /// <summary>Shows the bar, with the points that are known so far.</summary>
    public void SetPreLevelProgressBar(BattlePass pass)
    {
        int points = pass.BattlePassStats.BattlePassPoints;
        mPass = pass;
        // Set before Show, which would otherwise celebrate a new level.
        mShownPoints = points;
        Node.Active = true;
        Show(points);
        Node.Scale = Vector2.Zero;
        Node.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
    }

    /// <summary>Fetches the points that the match has brought, and fills the bar accordingly.</summary>
    public async Task FillByMatch()
    {
        var passes = GameManager.GetInstance().BattlePassManager;
        if (await passes.FetchCurrentBattlePass(fetchCached: false).For(this) is { } pass) FillTo(pass.BattlePassStats.BattlePassPoints);
    }

    public void FillTo(int points)
    {
        if (!Node.Active || points <= mShownPoints) return;
        mFilling?.Stop();
        mFilling = Tween.Value(this, mShownPoints, points, kFillTime, value => Show((int)MathF.Round(value)));
    }

    void Show(int points)
    {
        var level = mPass.GetBattlePassLevels().GetLevelInfo(points);
        if (level != mPass.GetBattlePassLevels().GetLevelInfo(mShownPoints))
        {
            QZ_SoundManager.Instance.PlayBeside("Level_Up");
            mStar.Punch(new(0.6f, 0.6f), time: 0.5f, swings: 2);
        }
        mShownPoints = points;
        // EndPoints is the last number of points that still belongs to the level.
        int span = level.EndPoints - level.StartPoints + 1;
        int reached = Math.Min(points - level.StartPoints, span);
        mLevel.Text = $"{level.Level}";
        mPoints.Text = $"{reached} / {span}";
        mBar.SetSilently((float)reached / span);
    }
}
