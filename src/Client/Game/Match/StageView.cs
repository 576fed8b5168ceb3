namespace Client;

/// <summary>How much of the stage of a round the camera shows: in windows of every shape all who play there.</summary>
static class StageView
{
    const float kSize = 6, kPerAspect = 2.3f, kPlainAspect = 1.6666666f, kWidest = 2;

    /// <summary>Who waits at either end stands inside of it.</summary>
    const float kStageWidth = 20;

    public static float Size =>
        MathF.Max(kSize - kPerAspect * (MathF.Min(Screen.Aspect, kWidest) - kPlainAspect), kStageWidth / 2 / Screen.Aspect);
}
