using Protocol.Rooms;

namespace Server.Rooms.Party;

/// <summary>
/// One spin of the wheel in "Floor is lava". The wheel speeds up, turns evenly and slows down, to stop exactly over some of the floors.
/// </summary>
sealed class Spin(FloorIsLava data)
{
    const double kQuarterTurn = 90;

    /// <summary>Seconds over which the speed is measured.</summary>
    const double kSpeedInterval = 0.05;

    /// <summary>Calculates a spin whose speed never changes abruptly.</summary>
    /// <param name="from">Angle at which the wheel starts.</param>
    /// <param name="seconds">Length of the whole spin.</param>
    /// <param name="speedUpSeconds">Part of the spin in which the wheel reaches its full speed.</param>
    /// <param name="slowDownSeconds">Part of the spin in which the wheel comes to rest.</param>
    public static FloorIsLava Calculate(
        int wave, int waves, int pattern, double from, int quarterTurns, double seconds, double speedUpSeconds, double slowDownSeconds)
    {
        double fullSpeedSeconds = seconds - speedUpSeconds - slowDownSeconds;
        double turn = quarterTurns * kQuarterTurn;
        // While the wheel speeds up or slows down, it turns 2/π as far as it would at full speed.
        double fullSpeed = turn / (fullSpeedSeconds + (speedUpSeconds + slowDownSeconds) * 2 / Math.PI);
        double turnWhileSpeedingUp = fullSpeed * speedUpSeconds * 2 / Math.PI;
        double turnWhileSlowingDown = fullSpeed * slowDownSeconds * 2 / Math.PI;
        double end = from + turn;
        return new FloorIsLava
        {
            waveNo = wave,
            totalWaves = waves,
            wavePattern = pattern,
            spinClockwise = true,
            // Despite their names, these are the lengths of the three stages, in milliseconds.
            startTime = speedUpSeconds * 1000,
            topSpeedTime = fullSpeedSeconds * 1000,
            endTime = slowDownSeconds * 1000,
            startAngle = from,
            topSpeedStartAngle = from + turnWhileSpeedingUp,
            topSpeedEndAngle = end - turnWhileSlowingDown,
            endAngle = end,
        };
    }

    public double AngleAt(double seconds) => data.AngleAt(seconds);

    /// <summary>Speed in degrees per second.</summary>
    public double SpeedAt(double seconds) => (AngleAt(seconds) - AngleAt(seconds - kSpeedInterval)) / kSpeedInterval;

    /// <summary>Ids of the floors that are hit if the wheel stops near this angle.</summary>
    public IReadOnlyList<int> FloorsAt(double angle) => data.FloorsAt(angle);

    public IReadOnlyList<int> Hit => FloorsAt(data.endAngle);
}
