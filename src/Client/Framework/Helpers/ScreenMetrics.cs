namespace Tarsel;

/// <summary>What <see cref="Util"/> measures: the window as if it were 720 high, and the arc of thrown coins.</summary>
public static class ScreenMetrics
{
    const float kHeight = 720, kScaleOfUnit = 0.00305f;
    const double kSquarest = 1.3, kLeastSquare = 1.45;
    const float kFastThrow = 24, kFastestThrow = 26;

    extension(Util)
    {
        public static float uiScreenHeight => kHeight;
        public static float uiScreenWidth => Screen.Aspect * kHeight;

        public static int GetActualPanelWidth(float width) => (int)(Util.uiScreenWidth - width);
        public static Vector2 GetScale(float panelWidth) => new(Util.GetActualPanelWidth(panelWidth) * kScaleOfUnit);

        /// <summary>The window is shaped like a tablet.</summary>
        public static bool IsiPadDevice() => Math.Round(Screen.Aspect, 2) is >= kSquarest and <= kLeastSquare;

        /// <summary>In radians.</summary>
        public static float AngleOfProjectile(float Vox, float Voy) => MathF.Atan(Voy / Vox);
        public static Vector2 GetTrajectoryCoordinate(float x, float Vox, float Voy, float g) => new(x, x * Voy / Vox - g * x * x / (2 * Vox * Vox));
        public static int GetNumCoins(float Vox) => Vox switch { >= kFastestThrow => 13, >= kFastThrow => 11, _ => 9 };
        public static int GetIntervalLength(float Vox, float Voy, float g) => (int)MathF.Floor(2 * Vox * Voy / g / (Util.GetNumCoins(Vox) - 1));
    }
}
