using System.Numerics;
using System.Reflection;
using System.Text;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>A shader built from the files in Shaders/, with switches that turn parts of them on.</summary>
sealed unsafe class ShaderProgram
{
    static readonly Dictionary<(string, string, string, string), ShaderProgram> made = [];
    static readonly string[] samplers =
    [
        "uPicture",
        "uRelief",
        "uShadow",
        "uGround",
        "uGroundLight",
        "uNoise",
        "uParts",
        "uCube",
        "uDirtPicture",
        "uHeights",
        "uLayerPictures",
        "uLayerReliefs",
        "uWeights",
        "uBase",
        "uDepth",
        "uGlow",
    ];

    readonly Dictionary<string, int> places = [];
    uint program;
    bool broken;

    /// <summary>Drivers finish a program at its first draw.</summary>
    public bool WasUsed { get; private set; }

    static ShaderProgram() => Gpu.Ended += made.Clear;

    /// <summary>The program of a file pair NAME.vert and NAME.frag, compiled at first use.</summary>
    public static ShaderProgram Get(
        string vertex,
        string fragment,
        string switches = "",
        string more = ""
    )
    {
        (string, string, string, string) key = (vertex, fragment, switches, more);
        if (made.TryGetValue(key, out ShaderProgram? program))
            return program;
        program = new ShaderProgram();
        Log.Detail($"Compiling shader {vertex} {fragment} {switches} {more}");
        try
        {
            program.Build(vertex, fragment, switches + " " + more);
        }
        catch (InvalidOperationException e)
        {
            // What it should draw stays away; the game goes on.
            Log.Error(e.Message);
            program.broken = true;
        }
        return made[key] = program;
    }

    /// <summary>The program if it is compiled, else null.</summary>
    public static ShaderProgram? Find(
        string vertex,
        string fragment,
        string switches,
        string more = ""
    ) => made.GetValueOrDefault((vertex, fragment, switches, more));

    /// <summary>All that are compiled, each as its two files and two groups of switches with bars between.</summary>
    public static IEnumerable<string> Made =>
        made.Keys.Select(static k => $"{k.Item1}|{k.Item2}|{k.Item3}|{k.Item4}");

    void Build(string vertex, string fragment, string switches)
    {
        GL gl = Gpu.Gl;
        program = gl.CreateProgram();
        uint v = Compile(ShaderType.VertexShader, $"{vertex}.vert", switches);
        uint f = Compile(ShaderType.FragmentShader, $"{fragment}.frag", switches);
        gl.AttachShader(program, v);
        gl.AttachShader(program, f);
        gl.LinkProgram(program);
        if (gl.GetProgram(program, ProgramPropertyARB.LinkStatus) == 0)
            throw new InvalidOperationException(
                $"The shaders {vertex}.vert and {fragment}.frag ({switches}) don't fit together: {gl.GetProgramInfoLog(program)}"
            );
        // While it hangs on a program, a deleted shader stays in memory with all of its source.
        gl.DetachShader(program, v);
        gl.DetachShader(program, f);
        gl.DeleteShader(v);
        gl.DeleteShader(f);
        gl.UseProgram(program);
        for (int i = 0; i < samplers.Length; i++)
            if (gl.GetUniformLocation(program, samplers[i]) is >= 0 and int place)
                gl.Uniform1(place, i);
        uint block = gl.GetUniformBlockIndex(program, "Frame");
        if (block != uint.MaxValue)
            gl.UniformBlockBinding(program, block, 0);
    }

    /// <summary>The texture unit that a sampler of this name reads in every program.</summary>
    public static int Unit(string sampler) => Array.IndexOf(samplers, sampler);

    static uint Compile(ShaderType type, string file, string switches)
    {
        GL gl = Gpu.Gl;
        StringBuilder text = new("#version 330 core\n");
        foreach (string name in switches.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            text.Append("#define ").Append(name.Replace('=', ' ')).Append('\n');
        Include(file, text);
        uint shader = gl.CreateShader(type);
        gl.ShaderSource(shader, text.ToString());
        gl.CompileShader(shader);
        if (gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0)
            throw new InvalidOperationException(
                $"The shader {file} ({switches}) does not compile: {gl.GetShaderInfoLog(shader)}"
            );
        return shader;
    }

    static void Include(string file, StringBuilder text)
    {
        using Stream stream =
            Assembly.GetExecutingAssembly().GetManifestResourceStream("Shaders/" + file)
            ?? throw new FileNotFoundException($"There is no shader {file}");
        using StreamReader reader = new(stream);
        int number = 0;
        while (reader.ReadLine() is { } line)
        {
            number++;
            if (line.StartsWith("#include "))
            {
                Include(line[9..].Trim(), text);
                text.Append("#line ").Append(number + 1).Append('\n');
            }
            else
                text.Append(line).Append('\n');
        }
    }

    /// <summary>False if it did not compile: nothing can be drawn with it.</summary>
    public bool Use()
    {
        if (!WasUsed)
            Renderer.HasMade();
        WasUsed = true;
        Gpu.Gl.UseProgram(broken ? 0 : program);
        return !broken;
    }

    int Place(string name)
    {
        if (!places.TryGetValue(name, out int place))
            places[name] = place = Gpu.Gl.GetUniformLocation(program, name);
        return place;
    }

    public void Set(string name, float value) => Gpu.Gl.Uniform1(Place(name), value);

    public void Set(string name, int value) => Gpu.Gl.Uniform1(Place(name), value);

    public void Set(string name, Vector2 v) => Gpu.Gl.Uniform2(Place(name), v.X, v.Y);

    public void Set(string name, Vector3 v) => Gpu.Gl.Uniform3(Place(name), v.X, v.Y, v.Z);

    public void Set(string name, Vector4 v) => Gpu.Gl.Uniform4(Place(name), v.X, v.Y, v.Z, v.W);

    public void Set(string name, in Matrix4x4 m)
    {
        fixed (Matrix4x4* p = &m)
            Gpu.Gl.UniformMatrix4(Place(name), 1, false, (float*)p);
    }

    public void Set(string name, ReadOnlySpan<Vector4> values)
    {
        fixed (Vector4* p = values)
            Gpu.Gl.Uniform4(Place(name), (uint)values.Length, (float*)p);
    }
}
