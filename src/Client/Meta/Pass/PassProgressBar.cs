using QZ_MiniTasks;

namespace Client;

/// <summary>The level of the season pass with the way to the next one.</summary>
public sealed class PassProgressBar : Component
{
    const float kFill = 0.9f;

    [Field] Label mLevel = null!;
    [Field] Label mPoints = null!;
    [Field] Slider mBar = null!;
    [Field] Node mStar = null!;

    BattlePass mPass = null!;
    Tween? mFilling;
    int mShown;

    public void SetPreLevelProgressBar(BattlePass pass)
    {
        int points = pass.BattlePassStats.BattlePassPoints;
        mPass = pass;
        mShown = points;
        Node.Active = true;
        Show(points);
        Node.Scale = Vector2.Zero;
        Node.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
    }

    /// <summary>Grows by what the match has brought, which only the accounts know.</summary>
    public async Task FillByMatch()
    {
        var passes = GameManager.GetInstance().BattlePassManager;
        if (await passes.FetchCurrentBattlePass(false).For(this) is { } pass) FillTo(pass.BattlePassStats.BattlePassPoints);
    }

    public void FillTo(int points)
    {
        if (!Node.Active || points <= mShown) return;
        mFilling?.Stop();
        mFilling = Tween.Value(this, mShown, points, kFill, value => Show((int)MathF.Round(value)));
    }

    void Show(int points)
    {
        var level = mPass.GetBattlePassLevels().GetLevelInfo(points);
        if (level != mPass.GetBattlePassLevels().GetLevelInfo(mShown))
        {
            QZ_SoundManager.Instance.PlayBeside("Level_Up");
            mStar.Punch(new(0.6f, 0.6f), 0.5f, 2);
        }
        mShown = points;
        int span = level.EndPoints - level.StartPoints + 1, behind = Math.Min(points - level.StartPoints, span);
        mLevel.Text = $"{level.Level}";
        mPoints.Text = $"{behind} / {span}";
        mBar.SetSilently((float)behind / span);
    }
}
