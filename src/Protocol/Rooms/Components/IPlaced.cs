namespace Protocol.Rooms;

/// <summary>Tells where a figure stands, in thousandths of a unit.</summary>
public interface IPlaced
{
    (int X, int Y) Place { get; set; }
}
