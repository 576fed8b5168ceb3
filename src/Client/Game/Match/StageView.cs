namespace Client;

/// <summary>How much of the stage of a round the camera shows: in windows of every shape all who play there.</summary>
static class StageView
{
    const float kSize = 6, kPerAspect = 2.3f, kPlainAspect = 1.6666666f, kNarrowest = 4 / 3f, kWidest = 2;

    public static float Size => kSize - kPerAspect * (Math.Clamp(Screen.Aspect, kNarrowest, kWidest) - kPlainAspect);
}
