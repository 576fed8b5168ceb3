using System.Diagnostics;
using System.Numerics;
using Engine;
using Maps;
using SkiaSharp;

namespace Arena;

/// <summary>
/// The ground of a map, with its flat images, its power-up pads and the shadows of props and bushes. It is drawn block by block into textures, which
/// are kept while they are near the view.
/// </summary>
sealed class GroundPicture : Graphic
{
    const int kBlockPixels = 256;

    /// <summary>Width in pixels of the rim round a block. It shows the ground beside the block, so that no gaps appear between scaled blocks.</summary>
    const int kRim = 2;

    /// <summary>Side of a block with its rim, in pixels.</summary>
    const int kSlot = kBlockPixels + 2 * kRim;

    /// <summary>Distance by which images at the edge of a map may reach over that edge, in units.</summary>
    const float kOverhang = 8;

    /// <summary>Greatest distance that an image reaches from its place, in units.</summary>
    const float kReach = 14.1f;

    /// <summary>Milliseconds of a frame for drawing blocks. After that, no further block is begun.</summary>
    const int kBakingTime = 8;

    /// <summary>Milliseconds of a frame for drawing blocks while the window still shows an earlier frame.</summary>
    const int kBakingTimeUnseen = 150;

    /// <summary>Resolutions of the blocks, in pixels per unit. The wider the view, the coarser the blocks.</summary>
    static readonly float[] sPixelsPerUnit = [8, 16, 32, 64, 96];

    /// <summary>
    /// Resolution of the coarse blocks that stand in for fine ones until those are drawn, as an index of <see cref="sPixelsPerUnit"/>. So players see
    /// blurred ground rather than bare sky.
    /// </summary>
    const int kStandInFineness = 0;

    /// <summary>Number of blocks that are kept in addition to those in and around the view, as room for coarse ones.</summary>
    const int kMaxStandIns = 16;

    /// <summary>Number of images that are drawn at once without a graphics card.</summary>
    const int kSmallBatch = 48;

    static readonly SKRect sInnerPart = SKRect.Create(kRim, kRim, kBlockPixels, kBlockPixels), sSlot = new(0, 0, kSlot, kSlot);

    readonly record struct Place(int X, int Y, int Fineness);

    /// <summary>A rectangle of blocks of one resolution, from the first to the last column and row.</summary>
    readonly record struct Area(int Left, int Right, int Bottom, int Top, int Fineness)
    {
        public bool Contains(int x, int y) => x >= Left && x <= Right && y >= Bottom && y <= Top;
    }

    sealed class Block
    {
        public required Texture Texture;

        /// <summary>Value of <see cref="mPaintCount"/> when the block was last in or near the view.</summary>
        public int LastShown;
    }

    readonly Dictionary<Place, Block> mBlocks = [];
    readonly Painter mPainter = new();
    readonly Stopwatch mBaking = new();
    Texture[] mPages = [];
    MapLayout mLayout = null!;
    Color mSky;

    /// <summary>Box that contains all of the ground. Beyond it there is only sky.</summary>
    MapBox mGroundBox;

    /// <summary>
    /// Number of times that the ground was painted. Each block stores it in <see cref="Block.LastShown"/>, which shows which block has been out of view
    /// longest.
    /// </summary>
    int mPaintCount;

    /// <summary>The renderer's frame in which the sheet was last used.</summary>
    int mLastSeen;
    int mQueued;

    // With a graphics card, all blocks in and around the view share one texture, the sheet: changing textures would cost more than drawing.
    // A block that comes into view takes the slot of one that is mColumns or mRows farther on, so only new blocks have to be drawn.
    SKSurface? mSheet;
    Texture? mSheetTexture;
    Place?[] mOnSheet = [];
    int mColumns, mRows;

    public GroundPicture()
    {
        SortLayer = "Ground";
        Touchable = false;
    }

    public MapLayout Of
    {
        set
        {
            mLayout = value;
            mSky = Color.Parse(value.Sky ?? "") ?? new Color(0, 0, 0);
            mGroundBox = GroundBoxOf(value);
            mPages = PagesOf(value);
            Prepare(mPages);
        }
    }

    /// <summary>Loads the textures of a map's ground on another thread, before the ground is shown.</summary>
    internal static void Prepare(MapLayout layout) => Prepare(PagesOf(layout));

    static void Prepare(Texture[] pages)
    {
        foreach (var page in pages) page.PrepareLater();
    }

    static IEnumerable<MapPicture> PicturesOf(MapLayout layout) => layout.Flat.Concat(layout.Props).Concat(layout.Bushes.SelectMany(b => b.Props));

    static MapBox GroundBoxOf(MapLayout layout)
    {
        var least = new Vector2(layout.Bounds.X, layout.Bounds.Y);
        var most = new Vector2(layout.Bounds.Right, layout.Bounds.Top);
        foreach (var picture in PicturesOf(layout))
        {
            least = Vector2.Min(least, picture.At);
            most = Vector2.Max(most, picture.At);
        }
        foreach (var rows in layout.Ground?.Layers ?? [])
        {
            int columns = rows.Max(row => row.Length);
            var upperLeft = layout.Ground!.At;
            var lowerRight = upperLeft + new Vector2(columns, -rows.Length) * MapGround.kCell;
            least = Vector2.Min(least, new(upperLeft.X, lowerRight.Y));
            most = Vector2.Max(most, new(lowerRight.X, upperLeft.Y));
        }
        return new MapBox(least.X, least.Y, most.X - least.X, most.Y - least.Y).Grown(kOverhang);
    }

    static Texture[] PagesOf(MapLayout layout)
    {
        var tiles = layout.Ground?.Art.Values.AsEnumerable() ?? [];
        var names = PicturesOf(layout).Select(picture => picture.Art).Concat(tiles).OfType<string>().Distinct();
        var sprites = names.Select(StandingPicture.SpriteOf).OfType<Sprite>();
        return [.. sprites.Select(sprite => sprite.Texture).Distinct()];
    }

    internal override void Paint(Painter painter)
    {
        if (Camera.Main is not { } camera) return;
        mPaintCount++;
        mBaking.Reset();
        var seen = camera.View;
        int fineness = FinenessFor(painter.PixelScale * kUnit);
        var view = AreaOf(seen, fineness);
        var size = SizeOf(fineness);
        // The view can cut off a block at either end, and beyond each end there is another one that is drawn ahead of time.
        const int blocksAtEnds = 4;
        int columns = (int)(seen.Width / size) + blocksAtEnds;
        int rows = (int)(seen.Height / size) + blocksAtEnds;
        bool hasSheet = painter.Context is { } context && PrepareSheet(context, columns, rows);
        BakeView(painter, view, hasSheet);
        PrepareNext(painter, view, hasSheet);
        if (hasSheet) mSheetTexture ??= new Texture(mSheet!.Snapshot());
        // Everything here is opaque, so it needs no blending.
        painter.Covers = true;
        for (int y = view.Bottom; y <= view.Top; y++)
            for (int x = view.Left; x <= view.Right; x++) Show(painter, new(x, y, fineness), hasSheet);
        painter.Covers = false;
        // The blocks in the view, and the ring of blocks around it.
        int inAndAroundView = (view.Right - view.Left + 3) * (view.Top - view.Bottom + 3);
        Forget(kept: inAndAroundView + kMaxStandIns);
    }

    /// <summary>The coarsest resolution that is nearly as sharp as the window, as an index of <see cref="sPixelsPerUnit"/>.</summary>
    static int FinenessFor(float pixelsPerUnit)
    {
        int fineness = 0;
        while (fineness < sPixelsPerUnit.Length - 1 && sPixelsPerUnit[fineness] < pixelsPerUnit * 0.85f) fineness++;
        return fineness;
    }

    /// <summary>The blocks that overlap a part of the world.</summary>
    Area AreaOf(Box seen, int fineness)
    {
        var origin = Node.WorldPosition;
        var size = SizeOf(fineness);
        return new(
            Left: (int)MathF.Floor((seen.X - origin.X) / size),
            Right: (int)MathF.Floor((seen.X + seen.Width - origin.X) / size),
            Bottom: (int)MathF.Floor((seen.Y - origin.Y) / size),
            Top: (int)MathF.Floor((seen.Y + seen.Height - origin.Y) / size),
            fineness);
    }

    /// <summary>Draws the blocks in the view that aren't drawn yet, as far as this frame has time for them.</summary>
    void BakeView(Painter painter, Area view, bool onSheet)
    {
        int wanted = 0, missing = 0;
        for (int y = view.Bottom; y <= view.Top; y++)
            for (int x = view.Left; x <= view.Right; x++)
            {
                var place = new Place(x, y, view.Fineness);
                if (!IsFilled(place)) continue;
                wanted++;
                bool isBaked = KeepIfBaked(place, onSheet) || TryBake(painter, place, onSheet);
                if (!isBaked) missing++;
            }
        Renderer.Missed += missing;
        // If most blocks are missing, the view has jumped, for example out of a maze. The window then keeps its last frame until the ground is complete.
        bool isFirstFrame = mPaintCount == 1;
        bool hasJumped = !isFirstFrame && 2 * missing > wanted;
        if (hasJumped) Renderer.HoldUntilWhole();
    }

    /// <summary>Shows a block in the window: plain sky beyond the ground, and a coarse block in place of one that isn't drawn yet.</summary>
    void Show(Painter painter, Place place, bool hasSheet)
    {
        var box = BoxOf(place);
        if (!IsFilled(place)) painter.Quad(Blank.Sprite.Texture, Blank.Sprite.Area, box, mSky);
        else if (hasSheet && IsOnSheet(place)) painter.Quad(mSheetTexture!, SKRect.Inflate(SlotOf(place), -kRim, -kRim), box, Color.White);
        else if (mBlocks.TryGetValue(place, out var block)) painter.Quad(block.Texture, sInnerPart, box, Color.White);
        else if (StandInFor(place) is { } standIn) painter.Quad(standIn.Texture, standIn.Part, box, Color.White);
    }

    /// <summary>Frees the memory of the sheet when the map has been covered for long, for example by a meeting.</summary>
    protected override void OnFrame()
    {
        if (mSheet is not null && ImageCleanup.IsStale(mLastSeen)) EndSheet();
    }

    protected override void OnDestroyed()
    {
        foreach (var block in mBlocks.Values) block.Texture.Forget();
        mBlocks.Clear();
        EndSheet();
    }

    void EndSheet()
    {
        mSheetTexture?.Forget();
        mSheet?.Dispose();
        mSheet = null;
        mSheetTexture = null;
        mColumns = 0;
        mRows = 0;
        mOnSheet = [];
    }

    /// <summary>
    /// Creates the sheet, or replaces it by a larger one if the view needs more blocks. The larger one takes over the blocks that are drawn already.
    /// Returns false if no sheet can be created.
    /// </summary>
    bool PrepareSheet(GRContext context, int columns, int rows)
    {
        mLastSeen = Renderer.Frame;
        // If a sheet of this size couldn't be created before, that isn't tried again.
        if (columns <= mColumns && rows <= mRows) return mSheet is not null;
        columns = Math.Max(columns, mColumns);
        rows = Math.Max(rows, mRows);
        // Until something new is drawn on the sheet, Snapshot returns the very image that the texture holds. EndSheet would dispose of that image before it is
        // copied below, so the texture releases it first.
        mSheetTexture?.Forget();
        using var oldSheet = mSheet?.Snapshot();
        // SlotOf depends on the size of the sheet, so the old slots are noted before the size changes.
        var drawn = mOnSheet.OfType<Place>().Select(place => (place, SlotOf(place))).ToArray();
        EndSheet();
        mColumns = columns;
        mRows = rows;
        mOnSheet = new Place?[columns * rows];
        mSheet = SKSurface.Create(context, budgeted: true, InfoOf(columns, rows));
        if (mSheet is null) return false;
        foreach (var (place, oldSlot) in drawn)
        {
            var newSlot = SlotOf(place);
            mOnSheet[IndexOf(place)] = place;
            mSheet.Canvas.DrawImage(oldSheet!, oldSlot, newSlot, new SKSamplingOptions(SKFilterMode.Nearest));
        }
        return true;
    }

    /// <summary>Side of the blocks of a resolution, in units.</summary>
    static float SizeOf(int fineness) => kBlockPixels / sPixelsPerUnit[fineness];

    /// <summary>Area of a block on the canvas, where y is down.</summary>
    static SKRect BoxOf(Place place)
    {
        var (x, y, fineness) = place;
        float size = SizeOf(fineness);
        return new(x * size * kUnit, -(y + 1) * size * kUnit, (x + 1) * size * kUnit, -y * size * kUnit);
    }

    /// <summary>Whether a block overlaps the box that contains the ground.</summary>
    bool IsFilled(Place place)
    {
        var (x, y, fineness) = place;
        float size = SizeOf(fineness);
        bool isInColumns = (x + 1) * size > mGroundBox.X && x * size < mGroundBox.Right;
        bool isInRows = (y + 1) * size > mGroundBox.Y && y * size < mGroundBox.Top;
        return isInColumns && isInRows;
    }

    bool IsOnSheet(Place place) => mOnSheet[IndexOf(place)] == place;

    int IndexOf(Place place) => Wrap(place.Y, mRows) * mColumns + Wrap(place.X, mColumns);

    SKRect SlotOf(Place place) => SKRect.Create(Wrap(place.X, mColumns) * kSlot, Wrap(place.Y, mRows) * kSlot, kSlot, kSlot);

    static int Wrap(int i, int count) => (i % count + count) % count;

    static SKImageInfo InfoOf(int columns, int rows) => new(columns * kSlot, rows * kSlot, SKColorType.Rgba8888, SKAlphaType.Opaque);

    /// <summary>Returns whether a block is drawn already. If so, marks it as used, so that it is kept.</summary>
    bool KeepIfBaked(Place place, bool onSheet)
    {
        if (onSheet) return IsOnSheet(place);
        if (!mBlocks.TryGetValue(place, out var block)) return false;
        block.LastShown = mPaintCount;
        return true;
    }

    /// <summary>Draws a block. Returns false while its textures are loading, or if this frame has drawn enough new blocks.</summary>
    bool TryBake(Painter painter, Place place, bool onSheet)
    {
        // A painter that waits draws all of the frame, however long that takes.
        if (!painter.Waits)
        {
            int maxTime = Renderer.IsUnseen ? kBakingTimeUnseen : kBakingTime;
            if (mBaking.ElapsedMilliseconds >= maxTime) return false;
            if (!ArePagesUploaded(painter.Context)) return false;
        }
        mBaking.Start();
        if (onSheet) BakeOnSheet(painter.Context!, place);
        else mBlocks[place] = new Block { Texture = Bake(painter.Context, place), LastShown = mPaintCount };
        mBaking.Stop();
        return true;
    }

    bool ArePagesUploaded(GRContext? context)
    {
        var all = true;
        // Asks for all pages, since that also starts loading them.
        foreach (var page in mPages) all &= page.RequestUpload(context);
        return all;
    }

    /// <summary>Draws one block next to the view in each frame, before the player gets there. If none is missing, draws a coarse one.</summary>
    void PrepareNext(Painter painter, Area view, bool onSheet)
    {
        bool hasBaked = false;
        for (int y = view.Bottom - 1; y <= view.Top + 1; y++)
            for (int x = view.Left - 1; x <= view.Right + 1; x++)
            {
                if (view.Contains(x, y)) continue;
                var place = new Place(x, y, view.Fineness);
                if (!IsFilled(place)) continue;
                if (KeepIfBaked(place, onSheet)) continue;
                if (!hasBaked) hasBaked = TryBake(painter, place, onSheet);
            }
        if (hasBaked) return;
        float size = SizeOf(view.Fineness);
        float middleX = size * (view.Left + view.Right + 1) / 2;
        float middleY = size * (view.Bottom + view.Top + 1) / 2;
        PrepareStandIns(painter, middleX, middleY);
    }

    /// <summary>Draws the next coarse block that is missing on or around a point.</summary>
    void PrepareStandIns(Painter painter, float middleX, float middleY)
    {
        float size = SizeOf(kStandInFineness);
        int x = (int)MathF.Floor(middleX / size);
        int y = (int)MathF.Floor(middleY / size);
        // The block around the point, and its eight neighbours.
        for (int i = 0; i < 9; i++)
        {
            int column = x - 1 + i % 3;
            int row = y - 1 + i / 3;
            var place = new Place(column, row, kStandInFineness);
            if (!IsFilled(place)) continue;
            if (KeepIfBaked(place, onSheet: false)) continue;
            TryBake(painter, place, onSheet: false);
            return;
        }
    }

    /// <summary>The part of a coarse block that shows the same ground as a fine block; null if the coarse block isn't drawn yet.</summary>
    (Texture Texture, SKRect Part)? StandInFor(Place place)
    {
        // Number of fine blocks along a side of the coarse one.
        int across = (int)(sPixelsPerUnit[place.Fineness] / sPixelsPerUnit[kStandInFineness]);
        // Position of the fine block within the coarse one.
        int column = Wrap(place.X, across);
        int row = Wrap(place.Y, across);
        // These divisions leave no remainder, so they are right for negative positions, too.
        var coarse = new Place((place.X - column) / across, (place.Y - row) / across, kStandInFineness);
        if (!mBlocks.TryGetValue(coarse, out var block)) return null;
        float side = (float)kBlockPixels / across;
        // Rows are counted from below, but the texture begins at the top.
        return (block.Texture, SKRect.Create(kRim + column * side, kRim + (across - 1 - row) * side, side, side));
    }

    /// <summary>Frees the block that was shown longest ago, if there are more than needed.</summary>
    /// <param name="kept">Number of blocks to keep: those in the view, one ring around them, and the coarse ones.</param>
    void Forget(int kept)
    {
        if (mBlocks.Count <= kept) return;
        var (key, oldest) = mBlocks.MinBy(b => b.Value.LastShown);
        mBlocks.Remove(key);
        oldest.Texture.Forget();
    }

    Texture Bake(GRContext? context, Place place)
    {
        var info = InfoOf(1, 1);
        using var surface = context is not null ? SKSurface.Create(context, budgeted: true, info) : SKSurface.Create(info);
        Bake(surface.Canvas, context, place);
        return new Texture(surface.Snapshot());
    }

    void BakeOnSheet(GRContext context, Place place)
    {
        mOnSheet[IndexOf(place)] = place;
        mSheetTexture?.Forget(); // Otherwise drawing on the sheet would first copy all of it for this texture.
        mSheetTexture = null;
        var slot = SlotOf(place);
        var canvas = mSheet!.Canvas;
        canvas.Save();
        canvas.ClipRect(slot);
        canvas.Translate(slot.Left, slot.Top);
        Bake(canvas, context, place);
        canvas.Restore();
    }

    void Bake(SKCanvas canvas, GRContext? context, Place place)
    {
        int x = place.X;
        int y = place.Y;
        var pixels = sPixelsPerUnit[place.Fineness];
        var size = kBlockPixels / pixels;
        canvas.Clear(mSky.ToSkia());
        mPainter.Start(canvas, context);
        // Converts units of the map (y is up) to pixels of the block (y is down).
        var view = new Matrix3x2(pixels, 0, 0, -pixels, kRim - x * size * pixels, kRim + (y + 1) * size * pixels);
        var reach = kRim / pixels;
        var seen = new MapBox(x * size - reach, y * size - reach, size + 2 * reach, size + 2 * reach);
        DrawTiles(view, seen);
        foreach (var flat in mLayout.Flat) Draw(view, seen, flat, "body");
        foreach (var prop in mLayout.Props) Draw(view, seen, prop, "shadow");
        foreach (var bush in mLayout.Bushes)
            foreach (var prop in bush.Props) Draw(view, seen, prop, "shadow");
        foreach (var powerup in mLayout.Powerups)
        {
            var pad = new MapPicture { Art = "common/pad", At = powerup.At };
            Draw(view, seen, pad, "shadow");
            Draw(view, seen, pad, "body");
        }
        mPainter.Flush();
    }

    void DrawTiles(in Matrix3x2 view, MapBox seen)
    {
        if (mLayout.Ground is not { } ground) return;
        var toWorldUnits = Matrix3x2.CreateScale(1 / StandingPicture.kImageUnits);
        foreach (var rows in ground.Layers)
        {
            // Rows are counted downwards from `ground.At`, the upper left corner. Tiles reach a little over their cells.
            const float overlap = 0.1f;
            int firstRow = Math.Max(0, (int)MathF.Floor((ground.At.Y - seen.Top) / MapGround.kCell - overlap));
            int lastRow = Math.Min(rows.Length - 1, (int)MathF.Floor((ground.At.Y - seen.Y) / MapGround.kCell + overlap));
            for (int row = firstRow; row <= lastRow; row++)
            {
                string cells = rows[row];
                int firstColumn = Math.Max(0, (int)MathF.Floor((seen.X - ground.At.X) / MapGround.kCell - overlap));
                int lastColumn = Math.Min(cells.Length - 1, (int)MathF.Floor((seen.Right - ground.At.X) / MapGround.kCell + overlap));
                for (int column = firstColumn; column <= lastColumn; column++)
                {
                    if (TileOf(ground, cells[column]) is not { } tile) continue;
                    var corner = ground.At + new Vector2(column, -row) * MapGround.kCell;
                    Draw(view, tile, toWorldUnits, corner);
                }
            }
        }
    }

    /// <summary>Image of a cell; null if the cell is empty.</summary>
    static Sprite? TileOf(MapGround ground, char cell)
    {
        bool isEmpty = cell == '.';
        if (isEmpty || !ground.Art.TryGetValue(cell, out var art)) return null;
        var tile = StandingPicture.SpriteOf(art);
        return tile?.Part("body") ?? tile;
    }

    void Draw(in Matrix3x2 view, MapBox seen, MapPicture picture, string part)
    {
        if (picture.Art is null) return;
        bool canReachBlock = seen.Grown(kReach).Contains(picture.At);
        if (!canReachBlock) return;
        if (StandingPicture.SpriteOf(picture.Art)?.Part(part) is not { } sprite) return;
        // AxesOf converts to hundredths of world units.
        var axes = StandingPicture.AxesOf(picture) * Matrix3x2.CreateScale(1 / kUnit);
        Draw(view, sprite, axes, picture.At);
    }

    void Draw(in Matrix3x2 view, Sprite sprite, in Matrix3x2 axes, Vector2 at)
    {
        // In an image y is down, on the map it is up.
        var placing = axes * new Matrix3x2(1, 0, 0, -1, at.X, at.Y) * view;
        if (!InterfaceDrawing.Touches(placing, sprite.Box, sSlot, margin: 0)) return;
        // Without a graphics card, small batches are drawn much faster.
        if (mPainter.Context is null)
        {
            mQueued++;
            if (mQueued % kSmallBatch == 0) mPainter.Flush();
        }
        mPainter.Place(placing, size: default, inInterface: false);
        mPainter.Quad(sprite.Texture, sprite.Area, sprite.Box, Color.White);
    }
}
