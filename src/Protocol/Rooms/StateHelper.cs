using System.Buffers.Binary;
using Protocol.Rooms.Acs;

namespace Protocol.Rooms;

/// <summary>Applies updates and position messages to a room's state, and writes components into messages.</summary>
/// <remarks>
/// A position message begins with the highest actor index. An entry for each actor follows, from index 0: −1 if the actor has not moved, or else its highest
/// component index and an entry for each of its components. The entry of a component is 0 if the component has not changed, or else 1 and the new data.
/// </remarks>
public static class StateHelper
{
    /// <summary>Key of a position message's bytes, in the data that clients and rooms send.</summary>
    public const string MovementsKey = "x";

    const string kUpdateFailed = "[Inline] Updates Failing";

    /// <summary>Number of bytes for the data of a component in position messages: four for each number, one for the direction of a fighter.</summary>
    const int kPositionBytes = 16, kFighterPositionBytes = 13, kVectorBytes = 8;

    /// <summary>Writes warnings about invalid or unknown data.</summary>
    public static Action<string> Log { get; set; } = ErrorOutput.WriteLine;

    public static DiffState DiffStateFromSFS(KeyValues sfsObj) => new()
    {
        NewActors = Each(sfsObj.GetObjects("n"), ActorFromSFS),
        RemovedActors = Each(sfsObj.GetObjects("r"), DiffActorFromSFS),
        UpdatedActors = Each(sfsObj.GetObjects("u"), DiffActorFromSFS),
    };

    public static Actor ActorFromSFS(KeyValues sfsObj)
    {
        var actor = new Actor { Type = sfsObj.GetText("t") ?? "", Id = new(sfsObj.GetText("i") ?? ""), Index = IndexOf(sfsObj) };
        foreach (KeyValues comp in sfsObj.GetObjects("c") ?? []) actor.Store(CompFromSFS(comp, actor.Id));
        return actor;
    }

    public static DiffActor DiffActorFromSFS(KeyValues sfsObj)
    {
        string id = sfsObj.GetText("i") ?? "";
        return new DiffActor
        {
            Type = sfsObj.GetText("t") ?? "",
            Id = id,
            NewComps = Each(sfsObj.GetObjects("n"), ReadComp),
            RemovedComps = Each(sfsObj.GetObjects("r"), ReadComp),
            UpdatedComps = Each(sfsObj.GetObjects("u"), ReadComp),
        };

        Comp ReadComp(KeyValues comp) => CompFromSFS(comp, id);
    }

    public static Comp CompFromSFS(KeyValues sfsObj, string actorId)
    {
        string type = sfsObj.GetText("t") ?? "";
        var comp = new Comp { Type = type, Id = sfsObj.GetText("i") ?? actorId, Index = IndexOf(sfsObj) };
        if (sfsObj.GetObject("d") is not { } data) return comp;
        comp.Data = CompCatalogue.Read(type, data);
        if (comp.Data is null) Log("Comp Type > " + type + " < unknown");
        return comp;
    }

    /// <summary>Applies an update. The events are raised after all of it is applied, grouped by type.</summary>
    public static void UpdateStateWithDiff(State state, DiffState? diff, AcsEventSystem? events)
    {
        if (diff is null) return;
        var changes = new StateChanges();
        foreach (Actor actor in diff.NewActors ?? []) state.Add(actor, changes);
        foreach (DiffActor removed in diff.RemovedActors ?? []) state.Remove(removed, changes);
        foreach (DiffActor updated in diff.UpdatedActors ?? []) state.Update(updated, changes);
        if (events is not null) changes.Raise(events);
    }

    public static KeyValues CompToSFS(Comp comp)
    {
        var sfsObj = new KeyValues(capacity: 3).PutUtf("t", comp.Type);
        if (comp.Id is not null) sfsObj.PutUtf("i", comp.Id);
        return sfsObj.PutObject("d", comp.Data!.ToSFS());
    }

    public static KeyValues ActorCompToSFS(ActorComp comp)
    {
        var sfsObj = new KeyValues(capacity: 4).PutUtf("t", comp.Type);
        if (comp.Id is not null) sfsObj.PutUtf("ai", comp.Ai).PutUtf("i", comp.Id);
        return sfsObj.PutObject("d", comp.Data!.ToSFS());
    }

    /// <summary>Number of bytes for the data of a component in a position message.</summary>
    public static int CompInlineLength(Comp comp)
    {
        int length = InlineLength(comp.Type);
        return length > 0 ? length : throw new InvalidOperationException("Invalid state");
    }

    /// <summary>Number of bytes for the data of a component type in position messages; 0 if the type is never in them.</summary>
    public static int InlineLength(string type) => type switch
    {
        Types.POSITION => kPositionBytes,
        Types.CAPTURE_THE_FLAG_PLAYER_POSITION => kFighterPositionBytes,
        Types.VECT2 => kVectorBytes,
        _ => 0,
    };

    /// <summary>Bytes that one actor's components take in a position message, not counting the first byte, which holds the highest component index.</summary>
    public static int InlineCompsToByteSize(SortedList<sbyte, Comp> comps)
    {
        // One byte for each index up to the highest: whether that component has changed.
        int size = Highest(comps) + 1;
        for (int i = 0; i < comps.Count; i++) size += CompInlineLength(comps.GetValueAtIndex(i));
        return size;
    }

    /// <summary>Writes the components of one actor and returns the offset after them.</summary>
    public static int InlineCompsToByte(SortedList<sbyte, Comp> comps, byte[] buffer, int offset)
    {
        int highest = Highest(comps);
        buffer[offset++] = (byte)highest;
        for (int k = 0; k <= highest; k++)
        {
            bool hasMoved = comps.TryGetValue((sbyte)k, out Comp? comp);
            buffer[offset++] = hasMoved ? (byte)1 : (byte)0;
            if (hasMoved) offset = CompSendInline(comp!, buffer, offset);
        }
        return offset;
    }

    /// <summary>Writes the data of a component and returns the offset after it.</summary>
    public static int CompSendInline(Comp comp, byte[] buffer, int offset)
    {
        switch (comp.Data)
        {
            case Position p when comp.Type == Types.POSITION:
                offset = WriteInt(p.x, buffer, offset);
                offset = WriteInt(p.y, buffer, offset);
                offset = WriteInt(p.animationState, buffer, offset);
                return WriteInt(p.directionState, buffer, offset);
            case PWPlayerPosition p:
                offset = WriteInt(p.x, buffer, offset);
                offset = WriteInt(p.y, buffer, offset);
                offset = WriteInt(p.playerSpeed, buffer, offset);
                buffer[offset] = p.ifr ? (byte)1 : (byte)0;
                return offset + 1;
            case SFSVect2 v:
                offset = WriteInt(v.x, buffer, offset);
                return WriteInt(v.y, buffer, offset);
            default: return offset;
        }
    }

    public static byte[] InlineDiffStateToByte(InlineDiffState diff)
    {
        int highest = Highest(diff.Actors);
        // One byte for the highest actor index, and one for each actor up to it.
        int size = 1 + (highest + 1);
        for (int i = 0; i < diff.Actors.Count; i++) size += InlineCompsToByteSize(diff.Actors.GetValueAtIndex(i).Comps);
        var buffer = new byte[size];
        buffer[0] = (byte)highest;
        int offset = 1;
        for (int a = 0; a <= highest; a++)
        {
            if (diff.Actors.TryGetValue((sbyte)a, out InlineActor? actor)) offset = InlineCompsToByte(actor.Comps, buffer, offset);
            else buffer[offset++] = 0xFF; // −1 as a signed byte: the actor has not moved
        }
        return buffer;
    }

    /// <summary>Applies a position message to the existing components. Ignores everything from the first unknown actor or component on.</summary>
    public static void UpdateStateWithInline(State state, ReadOnlySpan<byte> stream)
    {
        var reader = new InlineReader(stream);
        int highest = reader.SByte();
        for (int a = 0; a <= highest && !reader.IsOver; a++)
        {
            int highestComp = reader.SByte();
            bool hasMoved = highestComp >= 0;
            if (!hasMoved) continue;
            bool isUpdated = state.IndexedActors.TryGetValue(a, out Actor? actor) && UpdateActor(actor, highestComp, ref reader);
            if (isUpdated) continue;
            // A message that ends too early needs no warning.
            if (!reader.IsOver) Log(kUpdateFailed);
            return;
        }
    }

    /// <summary>
    /// Reads new values into a component's existing data. Returns false if the message is too short, or if the component can't be in position
    /// messages.
    /// </summary>
    public static bool CompUpdateInline(Comp comp, ref InlineReader stream)
    {
        switch (comp.Data)
        {
            case Position p when comp.Type == Types.POSITION:
                if (stream.Left < kPositionBytes) return stream.Fail();
                p.x = stream.Int();
                p.y = stream.Int();
                p.animationState = stream.Int();
                p.directionState = stream.Int();
                return true;
            case PWPlayerPosition p when comp.Type == Types.CAPTURE_THE_FLAG_PLAYER_POSITION:
                if (stream.Left < kFighterPositionBytes) return stream.Fail();
                p.x = stream.Int();
                p.y = stream.Int();
                p.playerSpeed = stream.Int();
                p.ifr = stream.SByte() > 0;
                return true;
            case SFSVect2 v when comp.Type == Types.VECT2:
                if (stream.Left < kVectorBytes) return stream.Fail();
                v.x = stream.Int();
                v.y = stream.Int();
                return true;
            default: return false;
        }
    }

    public static int WriteInt(int value, byte[] buffer, int offset)
    {
        if (offset + 4 > buffer.Length)
        {
            Log("Trying to fit int in " + buffer.Length + "with offset" + offset);
            return offset;
        }
        BinaryPrimitives.WriteInt32BigEndian(buffer.AsSpan(offset), value);
        return offset + 4;
    }

    /// <summary>Reads the components of one actor. Returns false if the rest of the message can't be read.</summary>
    static bool UpdateActor(Actor actor, int highestComp, ref InlineReader reader)
    {
        for (int k = 0; k <= highestComp; k++)
        {
            if (reader.IsOver) return true;
            bool hasChanged = reader.SByte() > 0;
            if (!hasChanged) continue;
            bool isUpdated = actor.IndexedComps.TryGetValue(k, out Comp? comp) && CompUpdateInline(comp, ref reader);
            if (!isUpdated) return false;
        }
        return true;
    }

    static int Highest<T>(SortedList<sbyte, T> byIndex) => byIndex.Count == 0 ? -1 : byIndex.GetKeyAtIndex(byIndex.Count - 1);

    static sbyte? IndexOf(KeyValues sfsObj) => sfsObj.Has("x") ? (sbyte)sfsObj.GetByte("x") : null;

    static List<T>? Each<T>(KeyValues[]? objects, Func<KeyValues, T> read)
    {
        if (objects is null) return null;
        var list = new List<T>(objects.Length);
        foreach (KeyValues o in objects) list.Add(read(o));
        return list;
    }
}
