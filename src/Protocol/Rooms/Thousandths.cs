namespace Protocol.Rooms;

/// <summary>Converts world units to whole thousandths, as they are sent, and back.</summary>
public static class Thousandths
{
    /// <summary>Rounds toward zero.</summary>
    public static int From(float units) => (int)(units * 1000f);

    public static float ToUnits(int thousandths) => thousandths / 1000f;
}
