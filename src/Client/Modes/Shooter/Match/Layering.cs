namespace Client;

/// <summary>Puts a thing with all its parts on one layer.</summary>
static class Layering
{
    public static void ChangeLayersRecursively(Node node, string layer)
    {
        node.Layer = layer;
        foreach (var below in node.Below) below.Layer = layer;
    }
}
