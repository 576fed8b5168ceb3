using Protocol.Rooms;

namespace Client;

/// <summary>One step of the storm: from which circle to which.</summary>
public sealed record Wave(int number, double speed, int damage, double startingRadius, Vector2 startingCenter, Vector2 endingCenter)
{
    public Wave(StormComp told) : this(told.WaveNumber, told.Speed, told.Damage, told.StartingRadius,
        new Vector2(told.StartingCenterX, told.StartingCenterY) / 1000, new Vector2(told.CenterX, told.CenterY) / 1000)
    {
    }

    /// <param name="totalTime">Milliseconds that it shrinks; less than one: there is no next circle.</param>
    public double GetStoppingRadius(int totalTime) => totalTime < 1 ? 0 : startingRadius - speed * totalTime / 1000;

    /// <summary>It sets out slowly and arrives slowly.</summary>
    public (Vector2 Center, double Radius) CircleAt(int timeLeft, int totalTime)
    {
        float share = Math.Clamp(1 - (float)timeLeft / totalTime, 0, 1), smooth = share * share * (3 - 2 * share);
        return (Vector2.Lerp(startingCenter, endingCenter, smooth), double.Lerp(startingRadius, GetStoppingRadius(totalTime), smooth));
    }
}
