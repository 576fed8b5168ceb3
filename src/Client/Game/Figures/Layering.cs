namespace Client;

/// <summary>Puts a thing with all its parts on one layer.</summary>
static class Layering
{
    public static void ChangeLayersRecursively(Node trans, string lyrName)
    {
        trans.Layer = lyrName;
        foreach (var below in trans.Below) below.Layer = lyrName;
    }
}
