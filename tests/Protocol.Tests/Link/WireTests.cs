/*
 * Checks the binary form of objects and frames: that a round trip loses nothing, that the builder
 * skips missing values, that a typical update causes no needless allocations, and that damaged
 * bytes fail in only one way. Everything supplies an object with all types for the round trip and
 * for the damage test, and Difference a small update for the measurement.
 */
using Protocol.Rooms;

namespace Protocol.Tests.Link;

public class WireTests
{
    /// <summary>An object with a value of every type, including nested objects.</summary>
    static KeyValues Everything() => new KeyValues()
        .PutNull("nothing").PutBool("yes", true).PutByte("byte", 250).PutShort("short", -3).PutInt("int", int.MinValue)
        .PutLong("long", long.MaxValue).PutFloat("float", 1.1f).PutDouble("double", -0.1).PutUtf("utf", "Müller 🎈").PutText("text", new string('x', 300))
        .PutBools("bools", [true, false]).PutBytes("bytes", [0, 255]).PutShorts("shorts", [-1, 2]).PutInts("ints", [3, -4]).PutLongs("longs", [5])
        .PutFloats("floats", [0.5f]).PutDoubles("doubles", [double.NaN]).PutTexts("texts", ["", "b"])
        .PutObject("object", new KeyValues().PutInt("z", 1).PutInt("a", 2)).PutObjects("objects", new KeyValues(), new KeyValues().PutBool("b", false));

    [Fact]
    public void Objects_keep_the_order_types_and_values_of_their_keys_when_sent()
    {
        KeyValues sent = Everything();
        var writer = new WireWriter();
        writer.WriteObject(sent);
        KeyValues received = new WireReader(writer.Written).ReadObject();
        // The order counts here too, since the two sequences are compared entry by entry.
        Assert.Equal(sent.Keys, received.Keys);
        Assert.All(sent.Keys, key => Assert.Equal(sent.TypeOf(key), received.TypeOf(key)));
        // Compares the values as text, including those in nested objects and arrays, which the
        // check of the types above does not reach.
        Assert.Equal(sent.ToString(), received.ToString());
        Assert.Equal(1.1f, received.GetFloat("float"));
        // Reading an absent key gives the default of its type and does not throw.
        Assert.Equal((0, null, false), (received.GetInt("absent"), received.GetText("absent"), received.GetBool("absent")));
    }

    [Fact]
    public void The_object_builder_leaves_out_missing_values_but_not_zero_or_empty_ones()
    {
        // An enum value of NONE is left out just like null, while the number 0 and the empty text
        // are kept.
        KeyValues built = SFSBuilder.Builder(new KeyValues().PutInt("first", 1))
            .WithInt("zero", 0).WithBool("no", null).WithEnum("none", GameMap.NONE).WithEnum("map", GameMap.PRISON)
            .WithUtfstring("empty", "").WithUtfstring("lacking", null).WithSFSObject<KeyValues>("lost", null, o => o)
            .WithSFSArray("list", [1], n => new KeyValues().PutInt("n", n)).WithNull("null").Build();
        Assert.Equal(["first", "zero", "map", "empty", "list", "null"], built.Keys);
        // An enum travels as a single byte, so it has to be read with GetByte.
        Assert.Equal(WireType.Byte, built.TypeOf("map"));
        Assert.Equal((byte)GameMap.PRISON, built.GetByte("map"));
        Assert.Equal(1, built.GetObjects("list")![0].GetInt("n"));
    }

    [Fact]
    public void A_difference_message_costs_no_memory_beyond_the_objects_it_gives()
    {
        KeyValues difference = Difference();
        var frames = new FrameBuffer();
        byte[] bytes = [];
        long writing = 0, reading = 0, building = 0;
        // Only the last round counts, because the first ones fill buffers and the cache of texts.
        for (int round = 0; round < 50; round++)
        {
            // The counter covers the current thread only. The measured code must therefore stay
            // free of awaits, which could continue on another thread.
            long start = GC.GetAllocatedBytesForCurrentThread();
            // Clearing instead of creating a new buffer lets later rounds reuse its memory.
            // Creating the Frame is measured as well, so that must not allocate either.
            frames.Clear();
            frames.Add(new Frame(FrameKind.Command, 7, "A-DF", difference));
            writing = GC.GetAllocatedBytesForCurrentThread() - start;

            // Copied once and outside the measured stretches, so that this array counts for none
            // of them.
            if (bytes.Length == 0) bytes = frames.Written.ToArray();
            start = GC.GetAllocatedBytesForCurrentThread();
            // Frame.Read expects the message without the size in front of it.
            Frame.Read(bytes.AsSpan(Frame.SizeBytes));
            reading = GC.GetAllocatedBytesForCurrentThread() - start;

            start = GC.GetAllocatedBytesForCurrentThread();
            // The result is dropped. Only the memory it takes matters, as the yardstick for
            // reading the same objects.
            Difference();
            building = GC.GetAllocatedBytesForCurrentThread() - start;
        }
        Assert.Equal(0, writing);
        Assert.True(reading <= building, $"reading took {reading} bytes, the same objects take {building}");
    }

    /// <summary>
    /// Creates a typical update of a room: player ABC was hit by DEF and has 700 health left. Each object gets its exact capacity, as when it is read.
    /// </summary>
    static KeyValues Difference() => new KeyValues(capacity: 1).PutObjects("u", new KeyValues(capacity: 3).PutUtf("t", "p").PutUtf("i", "ABC").PutObjects("u",
        new KeyValues(capacity: 3).PutUtf("t", "br").PutUtf("i", "ABC").PutObject("d", new KeyValues(capacity: 2).PutUtf("ki", "DEF").PutInt("uhl", 700)),
        new KeyValues(capacity: 3).PutUtf("t", "hl").PutUtf("i", "ABC").PutObject("d", new KeyValues(capacity: 2).PutInt("h", 700).PutInt("ur", 1))));

    [Fact]
    public void Damaged_frames_are_read_or_refused_but_cause_no_other_errors()
    {
        // 20,000 rounds keep the usual run short, and the variable turns on a million.
        int rounds = Environment.GetEnvironmentVariable("QUORRELS_LONG") == "1" ? 1_000_000 : 20_000;
        var frames = new FrameBuffer();
        frames.Add(new Frame(FrameKind.Command, 1, "I-CU", Everything()));
        byte[] good = frames.Written[Frame.SizeBytes..].ToArray();
        var chance = new Random(5);
        int refused = 0;
        for (int i = 0; i < rounds; i++)
        {
            byte[] bad = (byte[])good.Clone();
            // Sets 1 to 5 random bytes, as the upper limit is exclusive. A byte may get the value
            // it already had, so some messages stay undamaged.
            for (int changes = chance.Next(1, 6); changes > 0; changes--) bad[chance.Next(bad.Length)] = (byte)chance.Next(256);
            bool isCutOff = chance.Next(4) == 0;
            // About a quarter of the messages are also cut off, at any length from 0 to one byte
            // less than the whole.
            int length = isCutOff ? chance.Next(bad.Length) : bad.Length;
            try
            {
                Frame frame = Frame.Read(bad.AsSpan(0, length));
                // Keeps the warnings about damaged data out of the output. Set in each round, since tests that run at the same time set it, too.
                StateHelper.Log = _ => { };
                // Whatever could be read must not break the state of a room either.
                if (frame.Data is { } data) StateHelper.UpdateStateWithDiff(new State(), StateHelper.DiffStateFromSFS(data), events: null);
            }
            catch (BadFrameException)
            {
                // Only this exception is an accepted refusal. Any other one, from reading or from
                // updating the state, leaves the loop and fails the test.
                refused++;
            }
        }
        // Makes sure that both ways were tried: with 20,000 rounds, at least 2,000 refusals and at
        // least one message that was read.
        Assert.InRange(refused, rounds / 10, rounds - 1);
    }
}
