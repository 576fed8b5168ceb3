using Engine;
using Maps;

namespace Arena;

/// <summary>Loads map layouts from the content of the running game.</summary>
static class MapFiles
{
    public static MapLayout? Load(string name)
    {
        try
        {
            return MapLayout.Load(Path.Combine(App.Options.Content, "maps"), name);
        }
        catch (FileNotFoundException fault)
        {
            Log.Once(fault.Message);
            return null;
        }
    }
}
