namespace Protocol.Rooms;

/// <summary>One wave of the lava game: how the wheel above the floors speeds up, runs and slows down. Angles are in degrees.</summary>
/// <remarks>The times are the lengths of these three phases in milliseconds: `startTime`, `topSpeedTime` and `endTime`.</remarks>
public sealed class FloorIsLava : Payload
{
    const int kFloors = 4;
    const double kQuarterTurn = 90;

    public int waveNo;
    public int totalWaves;
    public int wavePattern;
    public bool spinClockwise;
    public double startTime;
    public double topSpeedTime;
    public double endTime;
    public double startAngle;
    public double topSpeedStartAngle;
    public double topSpeedEndAngle;
    public double endAngle;

    public FloorIsLava()
    {
    }

    public FloorIsLava(KeyValues sfsObj) => Read(sfsObj);

    /// <summary>Numbers of the quarters of the wheel that glow.</summary>
    public int[] Glowing => (PATTERN)wavePattern switch
    {
        PATTERN.SINGLE => [0],
        PATTERN.DOUBLE90 => [0, 1],
        PATTERN.DOUBLE180 => [0, 2],
        PATTERN.TRIPLE => [0, 1, 2],
        _ => [],
    };

    /// <summary>The floors that are hit if the wheel stops at this angle, which is rounded to a quarter turn.</summary>
    public int[] FloorsAt(double angle)
    {
        int quarterTurns = (int)Math.Round(angle / kQuarterTurn) % kFloors;
        // At 0 degrees, the first quarter of the wheel hits the last floor. A full turn more keeps the number from being negative.
        int first = (quarterTurns - 1 + kFloors) % kFloors;
        return [.. Glowing.Select(part => (first + part) % kFloors)];
    }

    /// <summary>Angle of the wheel after this time. The wheel speeds up and slows down along a quarter of a sine wave.</summary>
    public double AngleAt(double seconds)
    {
        double ms = seconds * 1000;
        if (ms <= 0) return startAngle;
        if (ms < startTime)
        {
            double shareMoved = 1 - Math.Cos(ms / startTime * Math.PI / 2);
            return double.Lerp(startAngle, topSpeedStartAngle, shareMoved);
        }
        double msAtTopSpeed = ms - startTime;
        if (msAtTopSpeed < topSpeedTime) return double.Lerp(topSpeedStartAngle, topSpeedEndAngle, msAtTopSpeed / topSpeedTime);
        double msSlowingDown = msAtTopSpeed - topSpeedTime;
        if (msSlowingDown < endTime)
        {
            double shareMoved = Math.Sin(msSlowingDown / endTime * Math.PI / 2);
            return double.Lerp(topSpeedEndAngle, endAngle, shareMoved);
        }
        return endAngle;
    }

    protected override void Walk(Fields fields)
    {
        fields.Int("wno", ref waveNo);
        fields.Int("tws", ref totalWaves);
        fields.Int("wp", ref wavePattern);
        fields.Bool("clkw", ref spinClockwise);
        fields.Double("st", ref startTime);
        fields.Double("tst", ref topSpeedTime);
        fields.Double("et", ref endTime);
        fields.Double("sag", ref startAngle);
        fields.Double("tssag", ref topSpeedStartAngle);
        fields.Double("tseag", ref topSpeedEndAngle);
        fields.Double("eag", ref endAngle);
    }
}
