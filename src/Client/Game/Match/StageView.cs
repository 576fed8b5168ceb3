namespace Client;

/// <summary>Size of the camera in rounds that are played on a stage: shows all players in windows of any aspect ratio.</summary>
static class StageView
{
    const float kDefaultSize = 6, kSizePerAspect = 2.3f, kDefaultAspect = 1.6666666f, kMaxAspect = 2;

    /// <summary>Width in units that is always visible. The players who wait at both ends stand within it.</summary>
    const float kStageWidth = 20;

    public static float Size
    {
        get
        {
            float aspect = MathF.Min(Screen.Aspect, kMaxAspect);
            float usualSize = kDefaultSize - kSizePerAspect * (aspect - kDefaultAspect);
            float sizeForStage = kStageWidth / 2 / Screen.Aspect;
            return MathF.Max(usualSize, sizeForStage);
        }
    }
}
