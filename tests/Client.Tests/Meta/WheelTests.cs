using QZ_UIScreens;

namespace Client.Tests;

public sealed class WheelTests
{
    [Theory]
    [InlineData(2)]
    [InlineData(10)]
    [InlineData(24)]
    public void The_pointer_stops_on_the_piece_that_was_won(int count)
    {
        foreach (bool isClockwise in (bool[])[true, false])
            for (int won = 0; won < count; won++)
                foreach (float aside in (float[])[-0.4f, 0, 0.4f])
                {
                    float rest = TurningWheel.RestAngle(won, count, isClockwise, aside * 360 / count);
                    // How far the wheel stops from the angle at which this piece lies under the pointer.
                    float Distance(int piece) => MathF.Abs(MathF.IEEERemainder(rest - 360f / count * piece, 360));
                    Assert.Equal(won, Enumerable.Range(0, count).MinBy(Distance));
                }
    }
}
