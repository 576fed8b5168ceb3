/*
 * Blends a sunny and a rainy palette into sky, floor, sun and puddles. Shine and Rain look
 * palettes up in the list by side, and both end in Paint, which sets the whole picture from one
 * wetness share.
 */
namespace Client;

/// <summary>The background of a podium: sky and floor, in sunshine or rain.</summary>
public sealed class VictorySide : Component
{
    [Field] GradientEffect mSky = null!;
    [Field] Graphic mFloor = null!;
    [Field] FadeGroup mSun = null!;
    [Field] FadeGroup mPuddles = null!;
    [Field] List<Weather> weathers = [];

    public void Shine(bool isBlue) => Shine(WeatherOf(isBlue, rains: false));

    /// <summary>
    /// With the same palette at both ends, only the wetness of 0 matters: full sun, no puddles.
    /// </summary>
    public void Shine(Weather sunny) => Paint(sunny, sunny, wet: 0);

    public void Rain(bool isBlue, float seconds)
    {
        var sunny = WeatherOf(isBlue, rains: false);
        var wet = WeatherOf(isBlue, rains: true);
        // At a share of 0.25, the sun's alpha is 0.75 and the puddles' 0.25.
        Tween.Value(this, 0, 1, seconds, share => Paint(sunny, wet, share));
    }

    /// <summary>
    /// The first match wins; without an entry for the pair, this gives null and Paint throws.
    /// </summary>
    Weather WeatherOf(bool isBlue, bool rains) => weathers.Find(weather => weather.IsBlue == isBlue && weather.Rains == rains)!;

    void Paint(Weather from, Weather to, float wet)
    {
        mSky.Gradient = new Gradient { Colors = [(0, Color.Mix(from.Horizon, to.Horizon, wet)), (1, Color.Mix(from.Zenith, to.Zenith, wet))] };
        mFloor.Color = Color.Mix(from.Floor, to.Floor, wet);
        mSun.Alpha = 1 - wet;
        mPuddles.Alpha = wet;
    }

    /// <summary>The colours of sky and floor behind a team on the podium, in sunshine or rain.</summary>
    public sealed class Weather
    {
        public bool IsBlue { get; set; }
        public bool Rains { get; set; }
        public Color Zenith { get; set; }
        public Color Horizon { get; set; }
        public Color Floor { get; set; }
    }
}
