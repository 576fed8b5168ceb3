namespace Protocol.Rooms;

/// <summary>World units travel as whole thousandths.</summary>
public static class Thousandths
{
    /// <summary>Multiplied in single precision and cut toward zero, as every peer does it.</summary>
    public static int From(float units) => (int)(units * 1000f);

    public static float ToUnits(int thousandths) => thousandths / 1000f;
}
