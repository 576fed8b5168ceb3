namespace Client;

/// <summary>Calculates the size of the camera in rounds that are played on a stage, so that narrow windows show the whole stage, too.</summary>
static class StageView
{
    const float kDefaultSize = 6, kSizePerAspect = 2.3f, kDefaultAspect = 1.6666666f, kMaxAspect = 2;

    /// <summary>Smallest width that the camera shows, in units.</summary>
    const float kStageWidth = 20;

    public static float Size
    {
        get
        {
            float aspect = MathF.Min(Screen.Aspect, kMaxAspect);
            float usualSize = kDefaultSize - kSizePerAspect * (aspect - kDefaultAspect);
            // The size of a camera is half the height that it shows.
            float sizeForStage = kStageWidth / 2 / Screen.Aspect;
            return MathF.Max(usualSize, sizeForStage);
        }
    }
}
