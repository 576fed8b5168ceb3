/*
 * Checks TurningWheel.RestAngle by working backwards from the angle to the piece nearest the
 * pointer, in both directions.
 */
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
        {
            for (int won = 0; won < count; won++)
            {
                // Shares below half a piece must not reach a neighbour.
                foreach (float shareOfPiece in (float[])[-0.4f, 0, 0.4f])
                {
                    float angle = TurningWheel.RestAngle(won, count, isClockwise, aside: shareOfPiece * 360 / count);
                    Assert.Equal(won, PieceUnderPointer(angle));
                }
            }
        }

        int PieceUnderPointer(float wheelAngle) => Enumerable.Range(0, count).MinBy(piece =>
        {
            float angleOfPiece = 360f / count * piece;
            // The remainder lies between -180 and 180, so 350 degrees counts as 10 away from 0.
            return MathF.Abs(MathF.IEEERemainder(wheelAngle - angleOfPiece, 360));
        });
    }
}
