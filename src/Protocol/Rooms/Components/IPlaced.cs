namespace Protocol.Rooms;

/// <summary>Component data with the position of a figure, in thousandths of a unit.</summary>
public interface IPlaced
{
    (int X, int Y) Place { get; set; }
}
