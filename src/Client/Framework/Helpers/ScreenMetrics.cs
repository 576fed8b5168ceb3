namespace Tarsel;

/// <summary>Methods of <see cref="Util"/> for the size of the window, which counts as 720 units high, and for the path of thrown coins.</summary>
public static class ScreenMetrics
{
    const float kUIHeight = 720;

    /// <summary>Scale of a panel for each unit of its width. At scale 1 it is 328 units wide.</summary>
    const float kScalePerUnit = 0.00305f;
    const double kMinTabletAspect = 1.3, kMaxTabletAspect = 1.45;
    const float kFastThrowSpeed = 24, kFastestThrowSpeed = 26;

    extension(Util)
    {
        public static float uiScreenHeight => kUIHeight;
        public static float uiScreenWidth => Screen.Aspect * kUIHeight;

        /// <summary>Width of a panel that leaves <paramref name="width"/> units of the window free.</summary>
        public static int GetActualPanelWidth(float width) => (int)(Util.uiScreenWidth - width);

        /// <summary>Scale of a panel that leaves a part of the window free.</summary>
        /// <param name="panelWidth">Despite its name, the width of the part that stays free.</param>
        public static Vector2 GetScale(float panelWidth) => new(Util.GetActualPanelWidth(panelWidth) * kScalePerUnit);

        /// <summary>Whether the window has the aspect ratio of a tablet.</summary>
        public static bool IsiPadDevice() => Math.Round(Screen.Aspect, 2) is >= kMinTabletAspect and <= kMaxTabletAspect;

        /// <summary>Angle at which a projectile starts, in radians.</summary>
        /// <param name="Vox">Horizontal speed at the start. <paramref name="Voy"/> is the vertical one, here and in the methods below.</param>
        public static float AngleOfProjectile(float Vox, float Voy) => MathF.Atan(Voy / Vox);

        /// <summary>
        /// Position of a thrown coin at the horizontal distance <paramref name="x"/>, relative to where it was thrown. The coin gets there at the time x / Vox.
        /// </summary>
        public static Vector2 GetTrajectoryCoordinate(float x, float Vox, float Voy, float g) => new(x, x * Voy / Vox - g * x * x / (2 * Vox * Vox));

        /// <summary>Number of coins along the path of a throw.</summary>
        public static int GetNumCoins(float Vox) => Vox switch
        {
            >= kFastestThrowSpeed => 13,
            >= kFastThrowSpeed => 11,
            _ => 9,
        };

        /// <summary>Horizontal distance between two neighbouring coins of a throw.</summary>
        public static int GetIntervalLength(float Vox, float Voy, float g)
        {
            float range = 2 * Vox * Voy / g;
            int intervals = Util.GetNumCoins(Vox) - 1;
            return (int)MathF.Floor(range / intervals);
        }
    }
}
