namespace Client;

/// <summary>Puts a node and all nodes below it on the same layer.</summary>
static class Layering
{
    public static void ChangeLayersRecursively(Node trans, string lyrName)
    {
        trans.Layer = lyrName;
        foreach (var below in trans.Below) below.Layer = lyrName;
    }
}
