using Protocol.Rooms;

namespace Client;

/// <summary>One step of the storm: from which circle to which.</summary>
public sealed record Wave(int number, double speed, int damage, double startingRadius, Vector2 startingCenter, Vector2 endingCenter)
{
    public Wave(StormComp told) : this(told.WaveNumber, told.Speed, told.Damage, told.StartingRadius,
        new Vector2(told.StartingCenterX, told.StartingCenterY) / 1000, new Vector2(told.CenterX, told.CenterY) / 1000)
    {
    }

    /// <param name="milliseconds">How long it shrinks; less than one: there is no next circle.</param>
    public double GetStoppingRadius(int milliseconds) => milliseconds < 1 ? 0 : startingRadius - speed * milliseconds / 1000;
}
