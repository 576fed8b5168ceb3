namespace Protocol.Rooms;

/// <summary>Converts world units to whole thousandths, as they are sent, and back.</summary>
public static class Thousandths
{
    /// <summary>Multiplies in single precision and rounds toward zero, so that client and server get the same result.</summary>
    public static int From(float units) => (int)(units * 1000f);

    public static float ToUnits(int thousandths) => thousandths / 1000f;
}
