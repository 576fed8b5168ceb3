namespace Engine;

/// <summary>Marks an image that the player must see completely, such as a map. <c>look</c> in drive mode reports what covers it.</summary>
public class MustShow : Component;
