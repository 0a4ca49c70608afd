namespace Kelvo.Engine.Tests;

/// <summary>Draws into a small offscreen picture. Skipped on a machine without OpenGL.</summary>
public sealed class RenderingTests : IDisposable
{
    private const int Side = 64;

    private static readonly Color Red = new(1, 0, 0);
    private static readonly Color Green = new(0, 1, 0);
    private static readonly Color Blue = new(0, 0, 1);

    private readonly int errorsBefore = Log.ErrorCount;
    private readonly GameHost host = OffscreenHost.Open(Side, Side);
    private readonly Camera camera;

    public RenderingTests()
    {
        camera = new SceneObject("Camera").Add(new Camera { FieldOfView = 90 });
    }

    public void Dispose()
    {
        Scenes.Clear(includeKept: true);
        Shader.Globals.Clear();
        RenderSettings.RenderScale = 1;
        RenderSettings.Samples = 4;
        host.Dispose();
        Screen.SetSize(1920, 1080);
        Assert.True(Log.ErrorCount == errorsBefore, Log.LastError);
    }

    [SkippableFact]
    public void Every_pass_of_every_shader_compiles_plain_and_with_each_keyword()
    {
        var shaders = Resources.List(Shader.Folder.TrimEnd('/')).Select(path => Resources.Load<Shader>(path)!).ToList();
        Assert.Contains(shaders, shader => shader.Name == Figure.ShaderName);
        Assert.All(shaders, shader =>
        {
            Assert.True(shader.Compile(skinned: true));
            Assert.All(shader.Keywords, keyword => Assert.True(shader.Compile(skinned: false, keyword)));
        });
    }

    [SkippableFact]
    public void A_canvas_draws_in_tree_order_with_many_textures_clipped_masked_and_faded()
    {
        var root = Canvas.Create("Canvas", 0, default).Rect;
        for (int i = 0; i < 20; i++)
            Cover(root, 3 * i, 0, 3, 4).Sprite = new Sprite(Solid(new Color32((byte)(10 * i), 0, 0)));
        Cover(root, 0, 8, Side, 56).Color = Blue;
        var window = UiRect.Create(root, "Window").SetAnchor(Vector2.Zero).SetOffsets(new Vector2(0, 8), new Vector2(20, Side));
        window.Add<ClipRect>();
        window.Add<OpacityGroup>().Alpha = 0.5f;
        Cover(window, 0, 0, 30, 56).Rect.Add<Canvas>().Rect.Get<Image>()!.Color = Red;
        var round = Cover(root, 32, 32, 32, 32);
        round.Color = Green;
        round.MaskTexture = Resources.Load<Sprite>("UI/Mobile/circle")!.Texture;

        var picture = host.Capture();

        Assert.All(Enumerable.Range(0, 20), i => Assert.Equal(10 * i, picture[3 * i + 1, 2].R));
        Assert.True(picture[10, 20] is { R: > 120 and < 135, B: > 120 and < 135 });
        Assert.Equal<Color32>([Blue, Green, Blue], [picture[25, 20], picture[48, 48], picture[33, 33]]);

        static Texture Solid(Color32 color)
        {
            var texture = new Texture(1, 1);
            texture.SetPixels([color]);
            return texture;
        }
    }

    [SkippableTheory]
    [InlineData(1f, 1, true)]
    [InlineData(0.5f, 4, false)]
    public void A_cameras_canvas_lies_between_near_and_far_things_and_under_the_overlays(float renderScale, int samples, bool opaque)
    {
        RenderSettings.RenderScale = renderScale;
        RenderSettings.Samples = samples;
        var green = opaque ? Primitives.NewMaterial(Green) : Unlit(Green);
        AddQuad(green, new Vector3(-2, 0, 4));
        AddQuad(green, new Vector3(0, 0, 20)).Object.LocalScale = new Vector3(4);
        var bare = host.Capture();
        var inScene = Canvas.Create("In the scene", 100, default);
        inScene.Camera = camera;
        inScene.PlaneDistance = 10;
        var window = Cover(inScene.Rect, 0, 0, 48, Side);
        window.Color = Color.Clear;
        window.Rect.Add<ClipRect>();
        Cover(window.Rect, 0, 0, Side, Side).Color = Red.WithAlpha(0.6f);
        Cover(Canvas.Create("Overlay", 0, default).Rect, 0, 0, 8, 8).Color = Blue;

        var picture = host.Capture();

        Assert.Equal<Color32>([bare[16, 32], Blue], [picture[16, 32], picture[4, 4]]);
        Assert.Equal([new Color32(153, 0, 0), new Color32(0, 0, 0)], new[] { picture[44, 50], picture[52, 50] });
        Assert.InRange(picture[32, 32].G / (float)bare[32, 32].G, 0.38f, 0.42f);
    }

    [SkippableFact]
    public void A_part_of_a_screens_canvas_can_lie_in_the_scene_under_what_is_drawn_later()
    {
        AddTransparent(Red, -1, RenderQueue.Transparent);
        AddTransparent(Blue, 1, RenderQueue.Transparent + 9);
        var part = Cover(Canvas.Create("Screen", 0, default).Rect, 0, 0, Side, Side);
        part.Color = Green;
        var layer = part.Rect.Add<Canvas>();
        layer.OverrideSorting = true;
        layer.Camera = camera;
        layer.PlaneDistance = 10;
        layer.Queue = RenderQueue.Transparent + 5;

        var picture = host.Capture();

        Assert.Equal<Color32>([Green, Blue], [picture[16, 32], picture[48, 32]]);

        void AddTransparent(Color color, float x, int queue)
        {
            var material = Unlit(color);
            material.Queue = queue;
            AddQuad(material, new Vector3(x, 0, 2));
        }
    }

    [SkippableTheory]
    [InlineData(1f, 1)]
    [InlineData(0.6f, 4)]
    public void Things_appear_where_the_camera_says_with_x_to_the_right_and_y_up(float renderScale, int samples)
    {
        RenderSettings.RenderScale = renderScale;
        RenderSettings.Samples = samples;
        var place = new Vector3(2, 1, 4);
        AddQuad(Unlit(Red), place);

        var pixel = camera.WorldToScreenPoint(place);
        var picture = host.Capture();

        Assert.True(Vector3.Distance(new Vector3(48, 40, 4), pixel) < 0.01f);
        Assert.Equal<Color32>(Red, picture[48, 40]);
        Assert.Equal<Color32>(Color.Black, picture[16, 40]);
        Assert.True(Maths.Angle(place, camera.ScreenPointToRay(new Vector2(pixel.X, pixel.Y)).Direction) < 0.1f);
    }

    [SkippableFact]
    public void Transparent_draws_go_by_queue_and_then_from_the_farthest_given_bounds_to_the_nearest()
    {
        var late = Unlit(Blue);
        Color32 Center(float redDistance, int blueQueue)
        {
            late.Queue = blueQueue;
            host.Step(draw: false);
            var place = Matrix4x4.CreateTranslation(0, 0, 2);
            Graphics.Draw(Primitives.Quad, place, Unlit(Red), new DrawOptions { Bounds = BoxAt(redDistance) });
            Graphics.Draw(Primitives.Quad, place, Unlit(Green), new DrawOptions { Bounds = BoxAt(30) });
            Graphics.Draw(Primitives.Quad, place, late, new DrawOptions { Bounds = BoxAt(50) });
            return host.Capture()[Side / 2, Side / 2];
        }

        Assert.Equal<Color32>(Red, Center(29.9998f, RenderQueue.Transparent));
        Assert.Equal<Color32>(Green, Center(30.0002f, RenderQueue.Transparent));
        Assert.Equal<Color32>(Blue, Center(30.0002f, RenderQueue.Transparent + 50));

        static Bounds BoxAt(float distance) => new(new Vector3(0, 0, distance), Vector3.One);
    }

    [SkippableFact]
    public void A_queued_draw_keeps_the_instance_values_it_was_given_and_lasts_one_frame()
    {
        var block = new MaterialBlock();
        block.SetVectorArray("_Color", [Red, Green]);
        host.Step(draw: false);
        Matrix4x4[] places = [Matrix4x4.CreateTranslation(-1, 0, 2), Matrix4x4.CreateTranslation(1, 0, 2)];
        Graphics.DrawInstanced(Primitives.Quad, places, Unlit(Blue), new DrawOptions { Block = block });
        block.SetVectorArray("_Color", [Blue, Blue]);

        var picture = host.Capture();
        host.Step(draw: false);

        Assert.Equal<Color32>([Red, Green], [picture[16, 32], picture[48, 32]]);
        Assert.Equal<Color32>(Color.Black, host.Capture()[16, 32]);
    }

    [SkippableFact]
    public void A_block_overrides_one_renderer_and_does_not_leak_into_the_next()
    {
        var material = Unlit(Color.White);
        var block = new MaterialBlock();
        block.SetTexture("_MainTex", Texture.Black);
        AddQuad(material, new Vector3(-1, 0, 2.1f)).SetBlock(block);
        AddQuad(material, new Vector3(1, 0, 2));
        camera.Background = Blue;

        var picture = host.Capture();

        Assert.Equal<Color32>([Color.Black, Color.White], [picture[16, 32], picture[48, 32]]);
    }

    [SkippableFact]
    public void Changed_texels_and_a_new_screen_size_reach_the_picture()
    {
        var texture = new Texture(1, 2) { Filter = TextureFilter.Point };
        texture.SetPixels<Color32>([Red, Green]);
        var material = Unlit(Color.White);
        material.SetTexture("_MainTex", texture);
        AddQuad(material, new Vector3(0, 0, 0.5f));
        host.Step();

        texture.SetPixels<Color32>([Blue], 0, 1, 1, 1);
        Screen.SetSize(40, 30);
        var picture = Picture.Decode(host.Capture().EncodePng());

        Assert.Equal((40, 30), (picture.Width, picture.Height));
        Assert.Equal<Color32>([Red, Blue], [picture[20, 5], picture[20, 25]]);
    }

    [SkippableTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_only_the_GPU_keeps_is_still_there_in_the_next_context(bool fromFile)
    {
        var picture = new Picture(1, 2) { [0, 0] = Red, [0, 1] = Green };
        var texture = fromFile ? Texture.Read("Stripes", picture.EncodePng()) : new Texture(1, 2);
        if (!fromFile)
            texture.SetFinalPixels<Color32>(picture.Pixels);
        texture.Filter = TextureFilter.Point;
        var material = Unlit(Color.White);
        material.SetTexture("_MainTex", texture);
        var quad = Primitives.Quad;
        int[] indices = [.. Enumerable.Range(0, quad.IndexCount).Select(quad.GetIndex)];
        AddQuad(material, new Vector3(0, 0, 0.5f)).Mesh = Mesh.Final("Quad", quad.GetVertices<MeshVertex>().ToArray(), indices, []);
        var first = host.Capture();

        host.Dispose();
        using var next = OffscreenHost.Open(Side, Side);

        Assert.Equal<Color32>([Red, Green], [first[32, 5], first[32, 58]]);
        Assert.Equal(first.Pixels, next.Capture().Pixels);
    }

    [SkippableFact]
    public void A_cube_map_shows_each_face_in_its_direction_and_the_right_way_up()
    {
        const int Size = 8;
        Vector3[] directions = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ];
        var column = new Picture(Size, Size * directions.Length);
        for (int i = 0; i < column.Pixels.Length; i++)
            column.Pixels[i] = new Color32((byte)(directions.Length - 1 - i / (Size * Size)), (byte)(i % Size), (byte)(i / Size % Size));
        var cube = CubeMap.Read("Sky", column.EncodePng());
        cube.Filter = TextureFilter.Point;
        var material = new Material(new Shader("""
            #shader "Cube"
            #property samplerCube _Cube
            #property vec4 _Direction 0 0 1 0
            #vertex
            layout(location = 0) in vec3 aPosition;
            void main() { gl_Position = vec4(aPosition.xy, 0.0, 1.0); }
            #fragment
            out vec4 fragColor;
            void main() { fragColor = texture(_Cube, _Direction.xyz); }
            """));
        material.SetTexture("_Cube", cube);
        AddQuad(material, new Vector3(0, 0, 2));

        Color32 Toward(Vector3 direction)
        {
            material.SetVector("_Direction", new Vector4(direction, 0));
            return host.Capture()[Side / 2, Side / 2];
        }

        Assert.Equal([0, 1, 2, 3, 4, 5], directions.Select(direction => (int)Toward(direction).R));
        Assert.Equal(new Color32(4, Size - 1, Size - 1), Toward(new Vector3(0.9f, 0.9f, 1)));
    }

    [SkippableFact]
    public void The_sun_throws_a_shadow_away_from_itself()
    {
        LightingPreset.Day.Apply(new SceneObject("Sun").Add<DirectionalLight>());
        var ground = MeshRenderer.Create("Ground", Primitives.Quad, Primitives.NewMaterial(Color.Hex(0x819C55)));
        ground.Object.Rotation = Maths.Euler(90, 0, 0);
        ground.Object.LocalScale = new Vector3(400);
        ground.CastShadows = false;
        camera.Orbit(Vector3.Zero, 8, 80);
        var ball = Primitives.Create(Primitives.Sphere);
        ball.Position = LightingPreset.Day.TowardSun * 3;

        var shadowed = host.Capture()[Side / 2, Side / 2];
        ball.Get<Renderer>()!.CastShadows = false;

        Assert.True(shadowed.G < 0.7f * host.Capture()[Side / 2, Side / 2].G);
    }

    [SkippableFact]
    public void The_death_look_greys_the_scene()
    {
        camera.Background = Red;
        Shader.Globals.SetVector("_KelvoDeathFx", new Vector4(1, 0, 0.25f, 0));

        var pixel = host.Capture()[5, 5];

        Assert.InRange(pixel.R, 200, 210);
        Assert.InRange(pixel.G, 10, 18);
    }

    [SkippableFact]
    public void A_crowd_of_one_figure_is_two_draws_with_its_contour_and_makes_no_garbage()
    {
        RenderSettings.Samples = 1;
        var figure = Figure.Load("sw_melee")!;
        var players = Enumerable.Range(-1, 12)
            .Select(i => figure.Build(new SceneObject("Creep", new Vector3(0, 0, 10 * i - 5), Quaternion.Identity), figure.Clips()))
            .ToList();
        players.ForEach(player => player.CrossFade(player["RUN"]!, 0));
        host.Step();
        host.Step();

        long before = GC.GetAllocatedBytesForCurrentThread();
        host.Step();

        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        Assert.Equal(2, RenderStats.Draws);
        Assert.Equal(10, players.Count(player => player.CulledWith!.WasVisible));
    }

    [SkippableFact]
    public void A_fading_figure_lets_the_background_through_once_however_many_parts_overlap()
    {
        var figure = Figure.Load("axe")!;
        var body = figure.Build(new SceneObject("Hero", new Vector3(0, -1.2f, 3), Quaternion.Identity), []).CulledWith!;
        body.Material = Figure.Material.Clone();
        body.Material.EnableKeyword("_KELVO_FADE");
        body.Material.SetFloat("_Fade", 0.4f);

        var onBlack = host.Capture()[Side / 2, Side / 2];
        camera.Background = Color.White;

        Assert.InRange(host.Capture()[Side / 2, Side / 2].G - onBlack.G, 90, 96);
    }

    private static Image Cover(UiRect parent, float x, float y, float width, float height) =>
        UiRect.Create(parent, "Image").SetAnchor(Vector2.Zero).SetOffsets(new(x, y), new(x + width, y + height)).Add<Image>();

    private static Material Unlit(Color color)
    {
        var material = new Material("Kelvo/Unlit");
        material.SetColor("_Color", color);
        return material;
    }

    private static MeshRenderer AddQuad(Material material, Vector3 place)
    {
        var quad = MeshRenderer.Create("Quad", Primitives.Quad, material);
        quad.Object.Position = place;
        return quad;
    }
}
