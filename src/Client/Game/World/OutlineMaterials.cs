namespace Client;

/// <summary>Creates materials with a bright outline, for objects that can be used and players who can be killed or captured.</summary>
static class OutlineMaterials
{
    public static Material Create(float width, string color)
    {
        var rim = new Material("Outline");
        rim.Set("_OutlineWidth", width);
        rim.Set("_OutlineColor", Color.Parse(color)!.Value);
        return rim;
    }
}
